#include "engine/base/Object.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

namespace engine {

namespace {
// Added to the owners of an object that is being destroyed, so that a Ref made and dropped by its destructors never
// brings the count back to 0, and so that no Weak can catch it any more.
constexpr int beingDestroyed = 1 << 30;
} // namespace

Object::~Object()
{
	if (link_) {
		link_->object = nullptr;
		unfollow(link_);
	}
}

void Object::destroy() const
{
	owners_ = beingDestroyed;
	if (link_)
		link_->object = nullptr;
	delete this;
}

Object::Link* Object::follow() const
{
	if (!link_)
		link_ = new Link{owners_ < beingDestroyed ? this : nullptr, 1}; // the object itself is the first follower
	++link_->followers;
	return link_;
}

void Object::unfollow(Link* link)
{
	if (--link->followers == 0)
		delete link;
}

std::string Object::getClassName() const
{
	const char* mangled = typeid(*this).name();
	int status = 0;
	const std::unique_ptr<char, decltype(&std::free)> plain(abi::__cxa_demangle(mangled, nullptr, nullptr, &status),
	                                                        std::free);
	std::string name = plain ? plain.get() : mangled;
	const std::size_t arguments = name.find('<');
	const std::size_t space = name.rfind("::", arguments);
	return space == std::string::npos ? name : name.substr(space + 2);
}

} // namespace engine
