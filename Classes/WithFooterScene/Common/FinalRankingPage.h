// The base of the pages that announce the end of a league or a siege: one armature over the whole screen, in up to four
// stages. A tap jumps to the stage's next "skip_label", or to the next stage. At the end the ranking is asked for.
#pragma once

#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "engine/armature/Armature.h"

#include <set>

class FinalRankingPage : public FooterSceneMainLayerBase {
public:
	bool init() override;
	void onEnterTransitionDidFinish() override;
	void onExit() override;
	bool touchBegan(Touch& touch) override;

	/// How many digits a rank is shown with; one below 1, or too long, takes the most.
	static int countDigits(int rank, int most);

protected:
	/// An armature of the "anime" folder.
	explicit FinalRankingPage(const char* armature) : name_(armature) {}

	/// Fills the bones, and answers the movement of each stage.
	virtual std::vector<std::string> start(Armature* armature) = 0;
	/// Sends the request; the page leaves in both of its ends.
	virtual void askRanking() = 0;

	/// A rank on the bones "rank_num<row>_1" (the units) and upwards; all nines where it takes the most digits.
	static void showRank(const Armature* armature, int row, int rank, int mostDigits);

private:
	void viewCreateStart();
	void onMovement(Armature* armature, MovementEvent event);
	void nextStage();

	const char* const name_;
	Ref<Armature> armature_;
	std::vector<std::string> stages_;
	std::size_t begun_ = 0; // stages; the request counts as one more
	std::set<int> skipPoints_;
};
