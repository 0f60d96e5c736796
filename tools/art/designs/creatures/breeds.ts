/*
 * Chooses the breed that gives a creature its outline, from a table grouped by body plan. A lookup
 * first tries the words of each breed against the parts of the id, and falls back on the surface
 * if none match. The names in the table also form the exported type, so adding an entry extends
 * the type.
 */
import type {
  CreatureBody,
  CreatureDesign,
  CreatureSurface,
} from "@halvane/shared/content/designs/creatures/creature-design";

/**
 * Words match as prefixes, so a short one catches more than itself: "rat" also matches "rats" and
 * "rattle". A breed without surfaces can be reached by its words alone.
 */
interface Breed {
  /** Words separated by spaces. A creature has this breed if a part of its id starts with one of them. */
  readonly words: string;
  /** Creatures with these surfaces have this breed if no word matches their id. */
  readonly surfaces?: readonly CreatureSurface[];
}

/** Breeds by body plan, each with its own outline. The first match is used. */
const BREEDS = {
  blob: {
    core: { words: "reactor core" },
    shards: { words: "nanite shard crystal", surfaces: ["metal", "bone"] },
    mother: { words: "mother brood" },
    fungus: { words: "blight fungus mould" },
    heap: { words: "great heap" },
    sludge: { words: "sludge mud tar", surfaces: ["vapour"] },
    lump: { words: "fatberg lump", surfaces: ["solid", "fur", "chitin"] },
    slime: { words: "slime", surfaces: ["gel"] },
  },
  quadruped: {
    frame: { words: "frame robot", surfaces: ["metal"] },
    stalker: { words: "stalker stag" },
    skeleton: { words: "bone", surfaces: ["bone"] },
    specimen: { words: "lab specimen", surfaces: ["solid", "gel", "chitin"] },
    hyena: { words: "waste hyena" },
    mastiff: { words: "guard mastiff bear" },
    mongrel: { words: "stray dog" },
    warg: { words: "warg boar" },
    wolf: { words: "wolf", surfaces: ["fur", "vapour"] },
  },
  flyer: {
    camera: { words: "camera" },
    jet: { words: "interceptor jet" },
    rotors: { words: "drone", surfaces: ["metal"] },
    moth: { words: "moth", surfaces: ["vapour"] },
    vulture: { words: "carrion crow bird" },
    bat: { words: "bat", surfaces: ["solid", "fur", "chitin", "gel", "bone"] },
  },
  crawler: {
    walker: { words: "walker robot", surfaces: ["metal"] },
    roaches: { words: "roach ant" },
    tick: { words: "tick" },
    centipede: { words: "tunnel centipede" },
    crab: { words: "park crab", surfaces: ["chitin"] },
    spider: { words: "spider", surfaces: ["fur", "solid", "gel", "bone", "vapour"] },
  },
  serpent: {
    cable: { words: "cable", surfaces: ["metal"] },
    maw: { words: "rebar maw" },
    bloom: { words: "bloom" },
    eel: { words: "eel leech", surfaces: ["gel"] },
    cobra: { words: "serpent snake", surfaces: ["solid", "fur", "chitin", "bone", "vapour"] },
  },
  hulk: {
    scrap: { words: "scrap scrapyard" },
    loader: { words: "loader mech", surfaces: ["metal"] },
    rubble: { words: "rubble" },
    golem: { words: "golem", surfaces: ["solid", "fur", "gel", "chitin", "bone", "vapour"] },
  },
  swarm: {
    ratPile: { words: "tide" },
    packRats: { words: "scav" },
    birds: { words: "pigeon crow" },
    bots: { words: "micro drone", surfaces: ["metal"] },
    spores: { words: "spore", surfaces: ["vapour", "gel"] },
    roaches: { words: "roach beetle", surfaces: ["chitin"] },
    rats: { words: "rat", surfaces: ["solid", "fur", "bone"] },
  },
  floater: {
    spark: { words: "meter spark" },
    flower: { words: "bloom" },
    orb: { words: "orb", surfaces: ["metal"] },
    mote: { words: "mote void" },
    wisp: { words: "wisp" },
    shade: { words: "shade ghost", surfaces: ["vapour", "bone"] },
    jellyfish: { words: "jelly", surfaces: ["solid", "fur", "gel", "chitin"] },
  },
} as const satisfies Record<CreatureBody, Record<string, Breed>>;

/**
 * Works because the table is declared as const and checked with satisfies. A plain annotation as a
 * Record would turn these keys into string.
 */
type BreedOf<Body extends CreatureBody> = keyof (typeof BREEDS)[Body];
/**
 * Joins the names of all bodies into one union. Some names, such as roaches and bloom, occur under
 * two bodies, so a name alone doesn't identify a table entry.
 */
export type BreedName = { [Body in CreatureBody]: BreedOf<Body> }[CreatureBody];

/** Finds the breed of a design: by its id, or else by its surface. */
export function breedOf({ body, surface }: CreatureDesign, id = ""): BreedName {
  // Entries come in the order they are written, which the first match below relies on. The type
  // argument widens the constant entries to Breed, so surfaces can be read even where an entry has
  // none.
  const breeds = Object.entries<Breed>(BREEDS[body]);
  const idParts = id.split("-");
  // The order of the table decides, not the order of words in the id: a quadruped called
  // "wolf-lab" becomes a specimen, because that entry precedes wolf. Surfaces are tried only after
  // the words of every breed have failed, so a match by word further down still wins over a
  // surface further up.
  const breed =
    breeds.find(([, { words }]) =>
      words.split(" ").some((word) => idParts.some((part) => part.startsWith(word))),
    ) ?? breeds.find(([, { surfaces }]) => surfaces?.includes(surface));
  // The assertion holds because the breeds of each body together cover all seven surfaces used in
  // the table. The compiler doesn't check this, so a new surface needs a place under every body.
  // The cast restores the key type that Object.entries loses.
  return breed![0] as BreedName;
}
