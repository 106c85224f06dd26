/*
 * Lets one entry at a time be held and calls its callback when the touch ends on it. touchBegan
 * picks the entry, touchMoved switches its pressed look off and on, touchEnded lets it go and
 * chooses it, and a cancelled touch or leaving the stage lets it go without choosing. An entry
 * works out its look in show from enabled_ and held_, so whatever changes one of these must call
 * show afterwards.
 */
#include "engine/ui/Menu.h"

#include "engine/scene/Label.h"
#include "engine/ui/OpenAt.h"

namespace engine {

namespace {

float fontSize = 32;

/// For entries without a picture of their own for it.
constexpr float pressedZoom = 1.1f;
constexpr Color disabledColor{128, 128, 128};

} // namespace

// --- MenuEntry -------------------------------------------------------------------------------------------------------

void MenuEntry::setFontSize(float size)
{
	fontSize = size;
}

Ref<MenuEntry> MenuEntry::create(std::string_view text, Callback<Node*> chosen)
{
	return make<MenuEntry>(Label::create(text, "", fontSize), nullptr, nullptr, std::move(chosen));
}

Ref<MenuEntry> MenuEntry::create(Ref<Node> normal, Ref<Node> pressed, Ref<Node> disabled, Callback<Node*> chosen)
{
	return make<MenuEntry>(std::move(normal), std::move(pressed), std::move(disabled), std::move(chosen));
}

bool MenuEntry::init(Ref<Node> normal, Ref<Node> pressed, Ref<Node> disabled, Callback<Node*> chosen)
{
	// The normal look is the one that can't be missing: arrange and show use it without a test.
	if (!normal)
		return false;
	normal_ = std::move(normal);
	pressed_ = std::move(pressed);
	disabled_ = std::move(disabled);
	chosen_ = std::move(chosen);
	setAnchorPoint(0.5f, 0.5f);
	for (const Ref<Node>& look : {normal_, pressed_, disabled_})
		if (look)
			addChild(look);
	arrange();
	show();
	return true;
}

void MenuEntry::arrange()
{
	// The normal look alone sets the entry's size, and with it the area that takes touches. With
	// one of 100 x 40 all looks are centred at (50, 20), even a larger pressed one.
	const Size size = normal_->getContentSize();
	setContentSize(size);
	for (const Ref<Node>& look : {normal_, pressed_, disabled_})
		if (look) {
			look->setAnchorPoint(0.5f, 0.5f);
			look->setPosition(size.width / 2, size.height / 2);
		}
}

void MenuEntry::show()
{
	// Disabled goes before held. A look that is missing falls back to the normal one, which the
	// scale and colour below then alter.
	Node* look = !enabled_ ? disabled_ : held_ ? pressed_ : normal_;
	for (const Ref<Node>& other : {normal_, pressed_, disabled_})
		if (other)
			other->setVisible(other == (look ? look : normal_.get()));
	// Scale and colour of the normal look belong to this method; values set from outside are lost
	// at its next call.
	normal_->setScale(held_ && !pressed_ ? pressedZoom : 1);
	normal_->setColor(enabled_ ? Color() : disabledColor);
}

void MenuEntry::setEnabled(bool on)
{
	enabled_ = on;
	show();
}

void MenuEntry::setText(std::string_view text)
{
	// Does nothing for an entry whose normal look is no label. A new text can have a new size,
	// hence arrange.
	if (auto* label = as<Label>(normal_)) {
		label->setText(text);
		arrange();
	}
}

void MenuEntry::setPressed(bool pressed)
{
	held_ = pressed;
	show();
}

void MenuEntry::choose()
{
	chosen_(this);
}

// --- Menu ------------------------------------------------------------------------------------------------------------

Ref<Menu> Menu::create(std::vector<Ref<MenuEntry>> entries)
{
	const Ref<Menu> menu = make<Menu>();
	for (Ref<MenuEntry>& entry : entries)
		menu->addChild(std::move(entry));
	return menu;
}

Menu::Menu() = default;

bool Menu::init()
{
	const Size screen = getContentSize();
	setPosition(screen.width / 2, screen.height / 2);
	return true;
}

void Menu::onEnter()
{
	listenToTouches(touchPriority);
	Layer::onEnter();
}

MenuEntry* Menu::entryAt(Point world) const
{
	// Goes from the last child to the first, so that where entries overlap the one drawn on top
	// wins.
	const std::vector<Ref<Node>> children = getChildren();
	for (auto child = children.rbegin(); child != children.rend(); ++child) {
		auto* entry = as<MenuEntry>(*child);
		if (entry && entry->isVisible() && entry->isEnabled() && entry->isTouchable() &&
		    entry->getOwnRect().contains(entry->toNode(world)))
			return entry;
	}
	return nullptr;
}

bool Menu::touchBegan(Touch& touch)
{
	// While an entry is held, a second touch is refused.
	if (!enabled_ || held_ || !isOpenAt(this, touch.getLocation()))
		return false;
	held_ = entryAt(touch.getLocation());
	if (held_)
		held_->setPressed(true);
	return bool(held_);
}

void Menu::touchMoved(Touch& touch)
{
	// Sliding off the entry drops its pressed look and sliding back restores it. Sliding onto
	// another entry doesn't switch to that one.
	if (MenuEntry* entry = held_)
		entry->setPressed(entryAt(touch.getLocation()) == entry);
}

void Menu::touchEnded(Touch& touch)
{
	// The callback may remove the menu or the entry, and held_ is only weak, so both are kept
	// alive until the end of this method.
	const Ref<Menu> self(this);
	const Ref<MenuEntry> entry(held_.get());
	// Cleared before the callback runs, so the menu is already free for a new touch by then.
	held_ = nullptr;
	if (!entry)
		return;
	// Asks entryAt again, so an entry that was hidden or disabled during the touch isn't chosen.
	const bool inside = entryAt(touch.getLocation()) == entry;
	entry->setPressed(false);
	if (inside)
		entry->choose();
}

void Menu::touchCancelled(Touch&)
{
	if (held_)
		held_->setPressed(false);
	held_ = nullptr;
}

void Menu::onExit()
{
	// Otherwise an entry would still look pressed, and the menu would refuse touches, when it
	// comes back on stage.
	if (held_)
		held_->setPressed(false);
	held_ = nullptr;
	Layer::onExit();
}

} // namespace engine
