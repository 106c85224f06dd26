// Keeps a list where the player has scrolled to, while what he has done in it builds it anew:
//
//     const KeptPlace place(table_.get());
//     reload();
#pragma once

#include "engine/ui/TableView.h"
#include "util/Game.h"

class KeptPlace {
public:
	explicit KeptPlace(TableView* table)
	    : table_(table), fromTop_(table ? table->getOffset() - table->getTopOffset() : 0)
	{}
	~KeptPlace()
	{
		if (table_)
			table_->setOffset(table_->getTopOffset() + fromTop_);
	}
	KeptPlace(const KeptPlace&) = delete;
	KeptPlace& operator=(const KeptPlace&) = delete;

private:
	const Weak<TableView> table_;
	const float fromTop_;
};
