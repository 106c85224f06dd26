// What a request brings: "a=1&list[]=2&list[]=3". Values stand as they are, without escapes; what is longer than any
// that the client sends doesn't count.
#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace server {

class Form {
public:
	explicit Form(std::string_view body);

	bool has(const std::string& key) const { return values_.contains(key); }
	/// The last one; "" when it is missing.
	std::string getText(const std::string& key) const;
	int getInt(const std::string& key, int otherwise = 0) const;
	/// Of "key[]"; the first 1,000 at most.
	std::vector<int> getList(const std::string& key) const;
	std::vector<std::string> getTexts(const std::string& key) const;

private:
	std::map<std::string, std::vector<std::string>> values_;
};

} // namespace server
