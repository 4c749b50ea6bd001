/*
 * Builds the catalogue of sounds from two tables. In the first, a row gives the files of one
 * folder their path, category and volume; the second lists the cues whose volume differs. allCues
 * splits the names of a row at the blanks, fills a Cue for each, and only then lays the exceptions
 * over them. A new sound goes into the row of its folder, and into the second table only if it
 * needs a volume of its own.
 */
#include "framework/Cues.h"

namespace cues {

// All cues by the folder that their files are in, with its volume in decibels.
const struct {
  // Ends in a slash, as the name is appended to it directly.
  const char* folder;
  Cue::Category category;
  // 0 leaves the loudness of a recording as it is; -20 stands for a tenth of the amplitude, and 5
  // for nearly twice as much.
  float volume;
  // Parted by exactly one blank, as a second one would make a cue with an empty name. The compiler
  // joins the pieces of a long list without adding anything, so each piece but the last ends in a
  // blank: otherwise "blank009" and "blank010" would become one name.
  std::string_view names;
} folders[] = {
    {"Audio/", Cue::Menu, 5, "menu_deselect menu_select menu_switch"},
    {"Audio/blank000_099/", Cue::Effects, -12,
     "blank000 blank001 blank002 blank003 blank004 blank005 blank006 blank007 blank008 blank009 "
     "blank010 blank011 blank012 blank013 blank014 blank015 blank016 blank017 blank018 blank019 "
     "blank020 blank021 blank022 blank023 blank024 blank025 blank026 blank027 blank028 blank029 "
     "blank030 blank031 blank032 blank033 blank034 blank035 blank036 blank037 blank038 blank039 "
     "blank040 blank041 blank042 blank043 blank044 blank045 blank046 blank047 blank048 blank049 "
     "blank050 blank051 blank052 blank053 blank054 blank055 blank056 blank057 blank058 blank059 "
     "blank060 blank061 blank062 blank063 blank064 blank065 blank066 blank067 blank068 blank069 "
     "blank070 blank071 blank072 blank073 blank074 blank075 blank076 blank077 blank078 blank079 "
     "blank080 blank081 blank082 blank083 blank084 blank085 blank086 blank087 blank088 blank089 "
     "blank090 blank091 blank092 blank093 blank094 blank095 blank096 blank097 blank098 blank0900"},
    {"Audio/Blank100_199/", Cue::Effects, -12,
     "blank100 blank101 blank102 blank103 blank104 blank105 blank106 blank107 blank108 blank109 "
     "blank110 blank111 blank112 blank113 blank114 blank115 blank116 blank117 blank118 blank119 "
     "blank120 blank121 blank122 blank123 blank124 blank125 blank126 blank127 blank128 blank129 "
     "blank130 blank131 blank132 blank133 blank134 blank135 blank136 blank137 blank138 blank139 "
     "blank140 blank141 blank142 blank143 blank144 blank145 blank146 blank147 blank148 blank149 "
     "blank150 blank151 blank152 blank153 blank154 blank155 blank156 blank157 blank158 blank159 "
     "blank160 blank161 blank162 blank163 blank164 blank165 blank166 blank167 blank168 blank169 "
     "blank170 blank171 blank172 blank173 blank174 blank175 blank176 blank177 blank178 blank179 "
     "blank180 blank181 blank182 blank183 blank184 blank185 blank186 blank187 blank188 blank189 "
     "blank190 blank191 blank192 blank193 blank194 blank195 blank196 blank197 blank198 blank199 "
     "blank200 blank201 blank202 blank203 blank204"},
    {"Audio/Sfx/", Cue::Effects, -12,
     "bombExplode bombExplode_2 chestFall chestOpen coin confirm doorShut doorShut_2 grassCut "
     "grassCut_2 heart newWeapon pickUp pillarDown pillarUp poof poof_2 pressurePlate pressurePlate_2 "
     "pressurePlate_3 rumble teleportOut unlock unlock_2 unlock_3 unlock_4"},
    {"Audio/Sfx/Player/", Cue::Effects, -12,
     "bow_Draw bow_shoot charge_loop_1 charge_loop_2 charge_up charge_up_2 charge_up_3 charge_up_4 "
     "charge_up_5 charge_up_6 damage damage_2 damage_3 damage_4 damage_5 damage_6 damage_7 damage_8 "
     "damage_9 damage_10 damage_11 damage_12 damage_13 damage_14 death death_2 death_3 death_4 ding "
     "ding_2 ding_3 ding_4 ding_5 hop hop_2 hop_3 hop_4 hop_5 hop_6 hop_7 hop_8 hop_9 hop_10 hop_11 "
     "land roundHouse roundHouse_charged slash slash_2 slash_3 slash_4 slash_5 slash_6 slash_7 "
     "slash_8 slash_9 slash_10 slash_11 slash_12 slash_13 throw throw_2 throw_3 throw_4 throw_5 "
     "throw_6"},
    {"Audio/Sfx/Player/Footsteps/", Cue::Effects, -20,
     "footstep footstep_2 footstep_3 footstep_4 foot_grass foot_grass_2 foot_grass_3 foot_grass_4 "
     "foot_grass_5 foot_grass_6 foot_grass_7 foot_grass_8 foot_snow foot_snow_2 foot_snow_3 "
     "foot_snow_4 foot_snow_5 foot_snow_6 foot_snow_7 foot_snow_8 foot_water foot_water_2 "
     "foot_water_3 foot_water_4 foot_water_5 foot_water_6 foot_water_7"},
    {"Audio/BGLornet/", Cue::Music, -18,
     "KM2_Boss_Main KM2_Boss_Mini KM2_Boss_Minotaur KM2_Cave KM2_Dungeon_Castle KM2_Dungeon_Mansion "
     "KM2_Dungeon_Revaze KM2_Dungeon_Temple KM2_FairyCave KM2_Festival KM2_GameOver KM2_Graveyard "
     "KM2_Inn KM2_MiniGame KM2_MinotaurTheme KM2_OW_Canyonlands KM2_OW_Darklands KM2_OW_Jungles "
     "KM2_OW_Labryinth KM2_OW_Overworld KM2_PirateCamp KM2_Shop KM2_Song1_Accord KM2_Song2_Accord "
     "KM2_Song3_Accord KM2_Song4_Accord KM2_Song5_Accord KM2_Song1_Guitar KM2_Song2_Guitar "
     "KM2_Song3_Guitar KM2_Song4_Guitar KM2_Song5_Guitar KM2_StoryByTheCampFire KM2_Tavern KM2_Title "
     "KM2_Town_Anchortown KM2_Town_Zezovuduz KM2_Town_Dustwood KM2_Town_Labyrinth KM2_Town_Monsterton "
     "KM2_WitchHut KM2_WizardsTune"},
};

// And those of a volume of their own.
const struct {
  // Has to be spelt as in the rows above: any other name would add a cue that has no path from
  // there.
  std::string_view cue;
  // Replaces the folder's volume and is not added to it: "blank002" gets -18, not -30.
  float volume;
} exceptions[] = {{"blank002", -18},         {"blank003", -15},    {"blank010", -4.4f},  {"blank014", -20},
                  {"blank018", -20},         {"blank022", -6},     {"blank050", 1.5f},   {"blank058", -3},
                  {"blank067", 2.7f},        {"blank068", 2.7f},   {"blank069", 2.7f},   {"blank070", 2.7f},
                  {"blank073", 4},           {"blank079", -6},     {"blank083", 0},      {"blank096", 0.3f},
                  {"blank0900", 1.1220185f}, {"blank109", 0},      {"blank113", 0},      {"blank114", 0},
                  {"blank115", -2},          {"blank116", -2},     {"blank123", -9.7f},  {"blank127", 0},
                  {"blank134", -9},          {"blank135", 0},      {"blank152", -1},     {"blank170", -25},
                  {"blank171", -27.9f},      {"blank172", -29.1f}, {"blank174", -39.4f}, {"blank175", -39.4f},
                  {"blank176", -4},          {"blank180", -18},    {"blank204", -10}};

}  // namespace cues

// The keys are views into the literals above, which last as long as the program, so they stay
// valid however long the map is kept.
std::map<std::string_view, Cue> allCues() {
  std::map<std::string_view, Cue> all;
  for (const auto& row : cues::folders) {
    for (std::string_view names = row.names; !names.empty();) {
      // Of "coin confirm" the first round takes "coin" and then removes five characters, the blank
      // included. For the last name no blank is found, so substr takes all that is left, and
      // std::min keeps remove_prefix from going past the end, which would be undefined.
      std::string_view name = names.substr(0, names.find(' '));
      names.remove_prefix(std::min(names.size(), name.size() + 1));
      // Adds the cue at its first mention. A name in two rows would remain one cue, with the path,
      // category and volume of the later row.
      Cue& cue = all[name];
      cue.Name = name;
      cue.path = row.folder + std::string(name);
      cue.category = row.category;
      cue.baseVolumeDB = row.volume;
    }
  }
  // Comes last, as the rows above would overwrite these volumes.
  for (const auto& row : cues::exceptions) all[row.cue].baseVolumeDB = row.volume;
  return all;
}
