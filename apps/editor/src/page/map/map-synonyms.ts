import type { Synonyms } from "../form/match-rank";

/** Synonyms that authors search for, and the tiles and stamps they mean. */
export const MAP_SYNONYMS: Synonyms = [
  [
    "house, home, building, hut, cabin, roof",
    "cottage, forge, apothecary, inn, terraced house, farmstead, living room, bedsit, gutted house, canvas shelter",
  ],
  ["room, bedroom, indoors", "room, bedroom, bedsit, bunkroom, quarters, study"],
  ["lake, water, sea, river, pool, pond", "pond, water, stream, standing water, fountain, well, water butt"],
  ["sign, signpost, poster", "sign, signpost, notice, notice board, post, road marker, fallen notices"],
  ["lamp, light, torch", "lamp, lantern, light, brazier, candles, wall torch, string of lights"],
  ["bush, hedge, shrub, plant", "bush, low thicket, ferns, fern, planter, pot plant, scrub"],
  ["tree, forest, wood, woods", "oak, maple, cypress, cherry, pine, tree, dead tree"],
  [
    "fire, fireplace, chimney, campfire, oven",
    "fireplace, hearth, forge hearth, campfire, cook fire, cold campfire, stove, brazier",
  ],
  ["stone, rock", "rocks, rock, boulder, worn stones, rubble"],
  [
    "shop, store, market, merchant",
    "shop, store, shop counter, market produce, market stall, trade stall, general store",
  ],
  ["gate, entrance, exit", "gate, farm gate, door, airlock, hatch"],
  ["inn, tavern, pub, bar", "inn, tavern"],
  ["treasure, loot", "chest, storage chest, crate"],
  ["tomb, graveyard, cemetery", "grave, crypt, gravestone, marked grave, memorial wall"],
  ["box", "crate, crate pile, barrel, cargo crate, supply crate"],
  ["cask, keg, ale, beer, wine", "barrel"],
  ["carpet, mat", "rug, whole red rug, whole round rug, carpet"],
  [
    "vegetables, crops, field, garden, farm",
    "cabbage, wheat, pumpkins, beans, farmstead plot, growing plot, farm soil",
  ],
  ["bookshelf, library, cupboard", "books, bookshelf, bookcase, shelf"],
  ["chair, seat, sofa", "bench, chair, sofa, office chair, cushions"],
  ["flower, meadow", "flowers, flower patch, meadow"],
  ["road, street, way", "path, dirt path, cobblestone, road, pavement"],
  ["dirt, mud, earth, sand", "dirt, dirt path, bare earth, packed dirt"],
  ["mountain, hill, cliff", "cliff, cliff face, cliff top, rock formation"],
  ["cave, dungeon, cellar, basement", "cave entrance, dungeon cell, crypt, catacomb floor"],
  ["church, temple, altar", "shrine, forest shrine, temple floor"],
  ["ladder, steps, trapdoor", "stairs, steps, stair, ramp"],
  ["bed, sleep", "bed, clinic bed, bunk, cot, bedroll"],
  ["hospital, doctor", "apothecary, clinic bed, medicine cabinet, medbay, infirmary, chemist"],
  ["smith, blacksmith, anvil", "forge, forge hearth, smithy, village forge"],
  ["statue", "statue, guardian statue, pillar, memorial wall"],
  ["car, truck", "parked car, van, burnt car, vehicle wreck"],
];
