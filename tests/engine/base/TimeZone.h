// Another time zone for as long as it stands.
#pragma once

#include <cstdlib>
#include <ctime>
#include <string>

class TimeZone {
public:
	explicit TimeZone(const std::string& name) { set(name); }
	~TimeZone() { set(before_); }
	TimeZone(const TimeZone&) = delete;
	TimeZone& operator=(const TimeZone&) = delete;

private:
	static void set(const std::string& name)
	{
		setenv("TZ", name.c_str(), 1);
		tzset();
	}

	const std::string before_ = std::getenv("TZ") ? std::getenv("TZ") : "";
};
