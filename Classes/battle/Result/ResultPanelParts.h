// One card or item that a quest has brought. Its panel is empty until it flashes up.
#pragma once

#include "engine/ui/Widget.h"
#include "util/Game.h"

class ResultPanelParts : public Widget {
public:
	/// Empties the panel; it fills so many seconds after `setAnimeStart`.
	void setFlashDelay(float seconds);
	void setAnimeStart();

protected:
	/// The panel is named like its layout file; `content` is the widget that the flash brings.
	void load(const char* panel, const char* content);
	virtual void flashmaxfunc();

private:
	const char* content_ = "";
	float flashDelay_ = 0;
};

class battleResultCardPanelParts : public ResultPanelParts {
public:
	/// Null for a card that the master table lacks.
	static Ref<battleResultCardPanelParts> create(int card) { return make<battleResultCardPanelParts>(card); }
	bool init(int card);

	void setGetNum(int count);
	void setNewFlag(bool isNew);

private:
	void setViewBase(Dictionary* record);
};

class battleResultItemPanelParts : public ResultPanelParts {
public:
	/// Null for an item that the master table lacks.
	static Ref<battleResultItemPanelParts> create(int item) { return make<battleResultItemPanelParts>(item); }
	bool init(int item);

	void setItemVolume(int count);
	/// A boon has added to the count.
	void setExtraFlag(bool hasExtra);

private:
	static std::string getItemName(const Dictionary* record);
	void setViewBase(const Dictionary* record);
	void flashmaxfunc() override;
};
