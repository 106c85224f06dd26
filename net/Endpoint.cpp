/*
 * Turns an endpoint's arguments into the dictionary of a request and hands it to the one network
 * connection. The keys are walked in their order; each picks its argument, which is tested and
 * then stored under the key's name.
 */
#include "net/Endpoint.h"

#include "device/Options.h"
#include "net/ZKNetConnection.h"

namespace {

// The conditions concern numbers only; other values go whenever they aren't null. A 0 stays out
// with ifPositive but goes with ifNotNegative.
bool isSent(const Object* value, SendNumber when)
{
	const Integer* const number = as<const Integer>(value);
	if (!number)
		return value != nullptr;
	switch (when) {
	case SendNumber::always:
		return true;
	case SendNumber::ifPositive:
		return number->get() > 0;
	case SendNumber::ifNotNegative:
		return number->get() >= 0;
	case SendNumber::ifNotZero:
		return number->get() != 0;
	case SendNumber::ifNegative:
		return number->get() < 0;
	}
	return false;
}

/// The form holds texts as they stand, and an "&" would end what a player has typed there: it gets the wide one.
Ref<Object> toFormValue(const Ref<Object>& value)
{
	const Text* const text = as<const Text>(value);
	return text ? Ref<Object>(Text::create(replaceAll(text->get(), "&", "＆"))) : value;
}

Ref<Dictionary> makeOptions(EndpointOptions options)
{
	using enum EndpointOptions;
	// Null when nothing is asked for. Below, each key is left out only for the opposite option, so
	// hideBoth sets both.
	if (options == none)
		return nullptr;
	const Ref<Dictionary> made = Dictionary::create();
	if (options != noErrorDialog)
		made->set(ZKNetConnection::hideProgressKey, true);
	if (options != hideProgress)
		made->set(ZKNetConnection::noErrorDialogKey, true);
	return made;
}

} // namespace

void EndpointRow::post(const std::string& path, Dictionary* parameters, const Callback<>& onSuccess,
                       const Callback<>& onError, const Dictionary* options, int tag)
{
	ZKNetConnection::getInstance().call(device::options::developmentAddress.get(), "protocol/" + path, parameters,
	                                    onSuccess, onError, options, tag);
}

void EndpointRow::call(std::span<const Ref<Object>> arguments, const Callback<>& onSuccess, const Callback<>& onError,
                       int tag) const
{
	const Ref<Dictionary> parameters = Dictionary::create();
	// Arguments count from 1, hence the minus one. The constructor has already replaced 0 by the
	// key's own place.
	for (const EndpointKey& key : std::span(keys_, count_))
		if (const Ref<Object>& value = arguments[std::size_t(key.argument) - 1]; isSent(value, key.when))
			parameters->set(key.name, toFormValue(value));
	post(path_, parameters, onSuccess, onError, makeOptions(options_), tag);
}
