// Players as rows of a list.
#pragma once

#include "Classes/kamostudioUtil/WidgetTree.h"
#include "model/GuildUserData.h"

namespace PlayerRows {

using Users = std::vector<Ref<GuildUserData>>;

/// Of an array of records in the data pool.
Users at(std::string_view path);
/// Those whose leaders are of the unit type of that one of social::unitFilterButtons.
Users filter(Users users, int button);

/// Name, level, last visit, beginner's mark and the leader card, whose attack, defence and troops go into
/// "txt_parameter_0" to "_2".
void fill(WidgetTree row, const GuildUserData& user);

} // namespace PlayerRows
