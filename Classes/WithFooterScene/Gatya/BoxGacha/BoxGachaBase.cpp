/*
 * Gives the pages of a box their scroll layout, their header and a way to stack cells. initLayer
 * sets the back button for the draw menu; a derived page that leads elsewhere calls setHeader
 * again afterwards.
 */
#include "Classes/WithFooterScene/Gatya/BoxGacha/BoxGachaBase.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/WithFooterScene.h"

void BoxGachaBase::initLayer()
{
	loadScrollLayout(GachaCellBase::getLayout("4_8_3_scroll"));
	setHeader(toGachaTop, FooterPageID::gachaTop);
}

void BoxGachaBase::setHeader(HEADER_TYPE type, int backPageID)
{
	// The rows follow the order of HEADER_TYPE, which serves as the index; each holds the two
	// pictures of the button.
	static constexpr const char* pictures[][2] = {{"481_btn_luckybag_header_def.png", "481_btn_luckybag_header_no.png"},
	                                              {"6_btn_back_header_def.png", "6_btn_back_header_off.png"}};

	showHeader(HeaderPanel::boxGacha, backPageID);
	GachaCellUtil::setButtonTexture(getWithFooterScene()->getHeader()->getHeaderPanel(HeaderPanel::boxGacha),
	                                "btn_back", pictures[type][0], pictures[type][1]);
}

Ref<GachaCellBase> BoxGachaBase::addCell(GachaCellUtil::GachaCellType type, int tag, Dictionary* param)
{
	const Ref<GachaCellBase> cell = GachaCellUtil::createGachaCellFactory(type, tag, param, this);
	stackCell(cell, GachaCellBase::margin, GachaCellBase::margin);
	// The cell is returned so that a page can connect its buttons or keep hold of it.
	return cell;
}
