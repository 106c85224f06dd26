#include "Classes/WithFooterScene/Common/BackKeyBlock.h"

#include "Classes/WithFooterScene/WithFooterScene.h"

void BackKeyBlock::onEnter()
{
	Node::onEnter();
	wasEnabled_ = WithFooterScene::getBackKeyEnableFlag_Global();
	WithFooterScene::setBackKeyEnableFlag_Global(false);
}

void BackKeyBlock::onExit()
{
	if (wasEnabled_)
		WithFooterScene::setBackKeyEnableFlag_Global(true);
	Node::onExit();
}
