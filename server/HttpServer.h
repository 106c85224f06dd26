// The library's HTTP server, with bounds against strangers: any program of this machine can reach it, and so can any
// web page that a browser shows here.
//
// Each connection brings one request. The library would read what a refused one leaves behind as the next, which then
// looks like anybody's.
#pragma once

#include <httplib.h>

namespace server {

class Connections;

class HttpServer : public httplib::Server {
public:
	HttpServer();

	/// The port, -1 when it can't be had. 0 takes any free one.
	int bind(const std::string& host, int port);

private:
	bool process_and_close_socket(socket_t socket) override;

	Connections* connections_ = nullptr; // while it runs
};

} // namespace server
