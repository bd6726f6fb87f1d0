// Workers and the shopkeeper in the garden.
#pragma once

class Template;
struct Garden;

// A row with an NPCAssignRow, for a house's list.
extern const Template kWorkerAssignRow;

void AddWorkerDetails(Garden& garden);
void AddRecruiting(Garden& garden);
void AddSpeech(Garden& garden);
void AddWorkerLists(Garden& garden);
