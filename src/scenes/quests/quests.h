// What other screens show of quests.
#pragma once

#include "engine/scene/template.h"

class FloraLabelWithBackground;
class QuestActionEntries;
class QuestNotificationDot;
class QuestRewardsList;
class Rectangle;
class ResearchQuestActionInfo;
struct Garden;

// A FullQuestLogEntry, as high as its texts.
extern const Template kQuestRow;
// A QuestActionEntry: 128 high, or more for a long text.
extern const Template kQuestActionRow;

// These two are columns, as high as what they hold.
QuestActionEntries& AddQuestActionRows(Rectangle& place);
ResearchQuestActionInfo& AddResearchQuestBlock(Rectangle& place);
// A row of small pills, 56 high.
QuestRewardsList& AddQuestRewards(Rectangle& place);
// In the upper right corner of a button. Tell it which types it cares for.
QuestNotificationDot& AddQuestDot(Rectangle& button);

// The card over the garden ("Quest card"), and the tab Story of the field Quests.
void AddQuestScreens(Garden& garden);
// The notice board's calendar and slots, and the tab Daily beside that one.
void AddDailyQuests(Garden& garden);
