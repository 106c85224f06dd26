// Makes the sample world: content/served and content/packed become the folders that the server serves and the program
// brings. Sources and how to add some: content/README.md.
#include "content/build/Layouts.h"
#include "content/build/Sources.h"
#include "content/build/film/Film.h"
#include "content/build/sounds/Sounds.h"
#include "content/build/tables/Tables.h"
#include "content/build/troops/Troops.h"
#include "content/build/warlords/Roster.h"
#include "content/build/warlords/Warlords.h"

#include <cstdio>

int main(int count, char** words)
{
	if (count < 3) {
		std::fprintf(stderr, "make_content SOURCES OUTPUT [STORE]\n");
		return 2;
	}
	try {
		content::Plan plan(content::fs::canonical(words[1]), content::fs::absolute(words[2]),
		                   count > 3 ? words[3] : "");
		content::openFonts(plan.getSources() / "packed/copy/fonts");
		const std::string table = "warlords.json";
		const content::Look look(plan.getSources() / "look",
		                         content::readRoster(content::read(plan.getSources() / table), table));
		content::addFilm(plan, look); // the longest one first
		content::addSources(plan, look, "served");
		content::addSources(plan, look, "packed");
		content::addSources(plan, look, "server");
		content::addTables(plan);
		content::addWarlords(plan);
		content::addTroops(plan);
		content::addSounds(plan);
		content::addFirstStart(plan);
		plan.run();
		if (plan.hasChanged())
			content::checkLayouts(plan);
		return plan.finish() ? 0 : 1;
	} catch (const std::exception& error) {
		std::fprintf(stderr, "%s\n", error.what());
		return 1;
	}
}
