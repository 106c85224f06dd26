/*
 * One counter is shared by all blocks: each entry switches the key off, and only the exit that
 * brings it to zero switches it on.
 */
#include "Classes/WithFooterScene/Common/BackKeyBlock.h"

#include "Classes/WithFooterScene/WithFooterScene.h"

int BackKeyBlock::onStage_ = 0;

void BackKeyBlock::onEnter()
{
	Node::onEnter();
	++onStage_;
	WithFooterScene::setBackKeyEnableFlag_Global(false);
}

void BackKeyBlock::onExit()
{
	if (--onStage_ == 0)
		WithFooterScene::setBackKeyEnableFlag_Global(true);
	Node::onExit();
}
