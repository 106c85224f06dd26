// The show after a fusion. It covers the screen, plays the fusion's armatures step by step, and then slides in one or
// two pages of results. A tap on the last one calls back, and the layer goes.
//
//     const auto show = MixKyokaLayer::create(baseBefore, materialsBefore);
//     show->setEndCallbackFunc({this, &Page::endKyouka});
//     MixLayerBase::getParentLayer()->addChild(show);
#pragma once

#include "Classes/kamostudioUtil/AnimeLoader.h"
#include "engine/scene/Label.h"
#include "engine/ui/LayoutGroup.h"
#include "model/CardData.h"

class MixLayerBase : public LayoutGroup {
public:
	static Node* getParentLayer();
	void setEndCallbackFunc(Callback<Node*> end) { end_ = end; }

	void onExit() override;
	bool touchBegan(Touch& touch) override;
	void touchEnded(Touch& touch) override;
	void touchCancelled(Touch& touch) override;

protected:
	/// `show` lasts until the results are asked for; `sliding` while their panel moves.
	enum class MODE { show, sliding, results, closed };
	enum TEXT_ANCHOR { centre, left, right };
	using Lines = std::vector<Ref<Armature>>;
	/// Font sizes: names and old values; new values.
	static constexpr float plainSize = 26, gainSize = 32;

	// --- building ---

	/// The two layouts are named below "6_5_9_kyouka_ui/".
	bool initShow(Dictionary* baseBefore, const char* mainArmature, const char* buttonLayout, const char* resultLayout);
	/// Before the armatures are made: a card's picture, or any other, behind a frame of the main one.
	void setCardPicture(const std::string& frame, const CardData& card);
	void setPicture(const std::string& frame, const std::string& file);
	/// Makes the main and the result armature.
	void addArmatures();
	Ref<Armature> createArmature(const char* name);
	/// In the middle of the screen.
	Ref<Armature> addArmature(const char* name, int z);
	void addSparkle(const CardData& card, const std::string& bone, const std::string& name);
	void startSparkles();

	// --- the show ---

	/// Plays a movement on the main and on the result armature; an empty name leaves one alone. `onStepEnd` follows
	/// when the main one has ended, or the other where it plays alone.
	void playStep(const std::string& main, const std::string& result);
	virtual void onStepEnd() = 0;
	static void showLastFrame(Armature* armature, const std::string& movement);
	/// Puts everything into its last pose.
	virtual void skipLevelUp() = 0;
	/// A finger on the show itself, not on a button.
	virtual void onShowTouch(TouchPhase) {}
	virtual void anime_update(float seconds);
	void showSkipButton(bool isShown);

	// --- the results ---

	/// Ends the show. The second page, if any, is that of the skills.
	void setupText1(float delay = 0);
	virtual Lines makeFirstPage() = 0;
	virtual Lines makeTextSkill() { return {}; }
	/// One line of the results, waiting at the start of its movement.
	Ref<Armature> createArmatureLevelUpStatus(const char* movement);
	void makeTextOoban(Lines& lines);
	static void setLabel(Armature* armature, std::string_view bone, const std::string& text, float size, Color color,
	                     TEXT_ANCHOR anchor);

	Ref<CardData> before_, after_;
	Ref<Armature> main_, result_;

private:
	static Ref<Label> createLabel(const std::string& text, float size, Color color, TEXT_ANCHOR anchor);
	/// The sign that asks for a tap.
	void addAnimPushLayer();
	AnimeLoader& getLoader(const char* name);
	void onAnimFinish(Armature* armature, MovementEvent event);
	void onSkip();
	void slideIn(float delay);
	void setAnimPageStart();
	void turnPage();
	void onPageGone();
	void updateTextAnim(float seconds);
	virtual void onOk();

	Callback<Node*> end_;
	MODE mode_ = MODE::show;
	bool isTouchOnButton_ = false;
	std::string mainName_;
	std::vector<Ref<AnimeLoader>> loaders_;
	std::vector<std::pair<std::string, std::string>> pictures_; // frame and file
	std::vector<std::string> sparkles_;
	Weak<Armature> awaited_;

	Ref<Armature> prompt_;
	Ref<Widget> panel_;
	Point panelStart_, panelPlace_, panelEnd_;
	Lines page_, nextPage_;
	std::size_t shownLines_ = 0;
	float pageSeconds_ = 0;
};
