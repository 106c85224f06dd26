// Entries to tap, outside layouts: texts, or pictures in three looks. A menu lies at the screen's centre, its entries
// count from there. It takes touches at priority -128.
#pragma once

#include "engine/scene/Layer.h"
#include "engine/ui/Widget.h"

namespace engine {

class MenuEntry : public Node {
public:
	/// The font size of all text entries that are built afterwards; 32 at the start.
	static void setFontSize(float size);

	static Ref<MenuEntry> create(std::string_view text, Callback<Node*> chosen);
	/// Any nodes, sprites for the most part; the last two may be null.
	static Ref<MenuEntry> create(Ref<Node> normal, Ref<Node> pressed, Ref<Node> disabled, Callback<Node*> chosen);
	bool init(Ref<Node> normal, Ref<Node> pressed, Ref<Node> disabled, Callback<Node*> chosen);

	/// Off: shows the disabled look and takes no touches.
	void setEnabled(bool on);
	bool isEnabled() const { return enabled_; }
	void setTouchable(bool on) { touchable_ = on; }
	bool isTouchable() const { return touchable_; }
	void setText(std::string_view text);

private:
	friend class Menu;
	void setPressed(bool pressed);
	void choose();
	void arrange();
	void show();

	Ref<Node> normal_, pressed_, disabled_;
	Callback<Node*> chosen_;
	bool enabled_ = true, touchable_ = true, held_ = false;
};

class Menu : public Layer {
public:
	static constexpr int touchPriority = -128;

	static Ref<Menu> create(std::vector<Ref<MenuEntry>> entries = {});
	Menu();
	bool init() override;

	void setEnabled(bool on) { enabled_ = on; }

	void onEnter() override;
	void onExit() override;
	bool touchBegan(Touch& touch) override;
	void touchMoved(Touch& touch) override;
	void touchEnded(Touch& touch) override;
	void touchCancelled(Touch& touch) override;

private:
	MenuEntry* entryAt(Point world) const;
	Weak<MenuEntry> held_;
	bool enabled_ = true;
};

} // namespace engine
