/** Townsfolk of the starter set: id, name and role word. */
export const STARTER_VILLAGERS = [
  ["villager-1", "Villager Amara", "villager"],
  ["villager-2", "Villager Bren", "villager"],
  ["elder", "Elder Sumi", "elder"],
  ["merchant", "Merchant Niko", "merchant"],
  ["blacksmith", "Blacksmith Dain", "blacksmith"],
  ["healer", "Healer Aya", "healer"],
  ["guard", "Village Guard", "guard"],
  ["farmer", "Farmer Toma", "farmer"],
  ["explorer", "Explorer Ivo", "explorer"],
  ["child", "Young Villager", "child"],
  ["survivor", "Injured Survivor", "survivor"],
  ["traveler", "Mysterious Traveler", "traveler"],
] as const;

/**
 * The union of the first entries of all rows, such as "elder" or "guard". It grows with the table
 * and depends on `as const`: without that, it would be plain `string`.
 */
export type VillagerId = (typeof STARTER_VILLAGERS)[number][0];
