// A card at the size of the screen. Princess cards move, once, and again at every touch.
#pragma once

#include "Classes/kamostudioUtil/AnimeLoader.h"
#include "Classes/kamostudioUtil/kamostudioBasePopup.h"

class CardWidgetZoom : public kamostudioBasePopup {
public:
	using Answer = Callback<CardWidgetZoom*>;

	/// The file is the large picture; it may still be on its way. The owner closes the popup when it calls back.
	static Ref<CardWidgetZoom> create(const std::string& file, Answer ok, int himeCardID = 0);

	void setKiraIcon(int kiraCard) { kiraCard_ = kiraCard; }
	void setFileName(const std::string& file) { file_ = file; }
	void setOkCallbackFunc(Answer ok) { ok_ = ok; }
	/// Only the first id counts.
	void initHimeCardID(int id);

	static std::string getHimeAnimeName(int id);
	/// Without an ending.
	static std::string getHimeAnimeFilePath(int id);

	void onEnter() override;
	void update(float seconds) override;
	bool touchBegan(Touch& touch) override;
	/// Posts "EVENT_HIMECARD_ANIME_END".
	static void setAnimationFinish();
	void setFadeIn() override {}
	void setFadeOut() override {}

private:
	void showPicture();
	void SetHimeCardMode();
	void setAnimationEnd(Armature* armature, MovementEvent event);
	void onOk() { ok_(this); }

	std::string file_;
	Answer ok_;
	int kiraCard_ = 0, himeCardID_ = 0;
	bool isPictureShown_ = false, isPlaying_ = false;
	Ref<AnimeLoader> loader_;
	Weak<Armature> armature_;
};
