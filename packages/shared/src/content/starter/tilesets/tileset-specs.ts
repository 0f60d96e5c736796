/** The nine starter tilesets: short id and name. */
export const TILESET_SPECS = [
  ["outdoor", "Outdoor Terrain"],
  ["village", "Village Construction"],
  ["interior", "Village Interiors"],
  ["forest", "Whispering Forest"],
  ["graveyard", "Old Graveyard"],
  ["ruins", "Ruined Town"],
  ["dungeon", "Catacombs"],
  ["battle-arena", "Battle Arenas"],
  ["solidarity-props", "Solidarity and Worker Props"],
] as const;

/**
 * Union of the first elements, such as "outdoor" or "ruins". It depends on `as const` above,
 * without which it would widen to plain string.
 */
export type TilesetWord = (typeof TILESET_SPECS)[number][0];
