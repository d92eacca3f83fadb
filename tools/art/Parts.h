/*
 * Declares the painters that PutOn looks up by a part's kind and calls once for each copy of the
 * part. They share one signature because the table in Recipe.cpp keeps them as plain function
 * pointers, so a new painter needs an entry there as well as a declaration here. By then the
 * part's place holds exactly three numbers, and Recipe::Draw has moved its turn on by the frame's
 * share of the whole run.
 */
#pragma once
#include "tools/art/Recipe.h"

// Every kind of part puts itself on the stage.
void PutHouse(Stage& stage, const Part& part);
void PutBox(Stage& stage, const Part& part);
void PutChimney(Stage& stage, const Part& part);
void PutDrum(Stage& stage, const Part& part);
void PutAwning(Stage& stage, const Part& part);
void PutFlag(Stage& stage, const Part& part);
void PutClock(Stage& stage, const Part& part);
void PutDormer(Stage& stage, const Part& part);
void PutSign(Stage& stage, const Part& part);
void PutTelescope(Stage& stage, const Part& part);

// A lot without a size arrives with the recipe's width and depth.
void PutLot(Stage& stage, const Part& part);
void PutPath(Stage& stage, const Part& part);
void PutPool(Stage& stage, const Part& part);
// Copies made by count come with seeds that rise by one, so a painter can tell them apart.
void PutTree(Stage& stage, const Part& part);
void PutPine(Stage& stage, const Part& part);
void PutBush(Stage& stage, const Part& part);
void PutFlowers(Stage& stage, const Part& part);
void PutRock(Stage& stage, const Part& part);
void PutStump(Stage& stage, const Part& part);

void PutRoad(Stage& stage, const Part& part);
void PutFence(Stage& stage, const Part& part);
void PutLamp(Stage& stage, const Part& part);
void PutBench(Stage& stage, const Part& part);
void PutFountain(Stage& stage, const Part& part);
void PutSpray(Stage& stage, const Part& part);
void PutPerson(Stage& stage, const Part& part);
void PutScaffold(Stage& stage, const Part& part);
void PutCrane(Stage& stage, const Part& part);
void PutRafters(Stage& stage, const Part& part);
void PutCone(Stage& stage, const Part& part);
void PutHighway(Stage& stage, const Part& part);
void PutRope(Stage& stage, const Part& part);
void PutBoat(Stage& stage, const Part& part);

void PutCar(Stage& stage, const Part& part);
void PutTrain(Stage& stage, const Part& part);
void PutWaterBike(Stage& stage, const Part& part);
void PutSkier(Stage& stage, const Part& part);
void PutViaduct(Stage& stage, const Part& part);
// Recipes write a kind of two words with an underscore, here "race_track".
void PutRaceTrack(Stage& stage, const Part& part);
void PutSlope(Stage& stage, const Part& part);

void PutGate(Stage& stage, const Part& part);
void PutMailbox(Stage& stage, const Part& part);
void PutLogs(Stage& stage, const Part& part);
void PutNotes(Stage& stage, const Part& part);
void PutParasol(Stage& stage, const Part& part);
void PutWheel(Stage& stage, const Part& part);
void PutField(Stage& stage, const Part& part);
void PutCrop(Stage& stage, const Part& part);
void PutRamp(Stage& stage, const Part& part);
void PutSwing(Stage& stage, const Part& part);
void PutBlanket(Stage& stage, const Part& part);

void PutDust(Stage& stage, const Part& part);
void PutFirework(Stage& stage, const Part& part);
void PutGlow(Stage& stage, const Part& part);
void PutFlames(Stage& stage, const Part& part);
// It also gets the chimneys that Recipe::Smoke has turned into smoke, with scale 1.2 and no colour
// set.
void PutSmoke(Stage& stage, const Part& part);
void PutMusic(Stage& stage, const Part& part);
void PutShine(Stage& stage, const Part& part);
void PutFireSign(Stage& stage, const Part& part);
void PutBulldozer(Stage& stage, const Part& part);
