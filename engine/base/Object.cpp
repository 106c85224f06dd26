#include "engine/base/Object.h"

#include "engine/base/Log.h"

#include <cxxabi.h>
#include <pthread.h>

#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <memory>

namespace engine {

namespace {
// Added to the owners of an object that is being destroyed, so that a Ref made and dropped by its destructors never
// brings the count back to 0, and so that no Weak can catch it any more.
constexpr int beingDestroyed = 1 << 30;

/// The main thread's, on which objects live.
struct Stack {
	std::uintptr_t begin = 0, end = 0;

	Stack()
	{
		pthread_attr_t attributes;
		if (pthread_getattr_np(pthread_self(), &attributes) != 0)
			return;
		void* lowest = nullptr;
		std::size_t size = 0;
		pthread_attr_getstack(&attributes, &lowest, &size);
		pthread_attr_destroy(&attributes);
		begin = std::uintptr_t(lowest);
		end = begin + size;
	}
	/// Only its used part counts: without a limit to its size, the rest reaches down over everything that is allocated.
	bool holds(const void* object) const
	{
		const auto place = std::uintptr_t(object), used = std::uintptr_t(__builtin_frame_address(0));
		return place >= std::max(begin, used) && place < end;
	}
};
const Stack mainStack;
} // namespace

Object::~Object()
{
	if (owners_ != 0 && owners_ != beingDestroyed)
		LOG_ERROR("An object has gone, and somebody still holds a Ref to it");
	if (link_) {
		link_->object = nullptr;
		unfollow(link_);
	}
}

void Object::destroy() const
{
	if (mainStack.holds(this)) // it goes with its scope
		return;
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
