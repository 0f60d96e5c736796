import type { SoundGesture, SoundRole, SoundSpec } from "./sound-plan";

type Row = readonly [id: string, name: string, gesture: SoundGesture, material: string, seconds?: number];

const specsOf = (role: SoundRole, rows: readonly Row[]): SoundSpec[] =>
  rows.map(([id, name, gesture, material, seconds]) => ({
    id,
    name,
    gesture,
    material,
    role,
    ...(seconds !== undefined && { seconds }),
  }));

/** The library's oldest sounds. Don't change their ids and paths, because existing projects refer to them. */
const OLDEST: readonly SoundSpec[] = [
  { id: "confirm", name: "Confirm", gesture: "chirp", material: "energy", role: "interface" },
  { id: "cancel", name: "Cancel", gesture: "buzz", material: "energy", role: "interface" },
  { id: "attack", name: "Attack", gesture: "swing", material: "cloth", role: "combat" },
  { id: "damage", name: "Damage", gesture: "impact", material: "flesh", role: "combat" },
  { id: "heal", name: "Healing", gesture: "chime", material: "glass", role: "combat" },
  { id: "door", name: "Door", gesture: "scrape", material: "wood", role: "world" },
  { id: "chest", name: "Chest", gesture: "chime", material: "metal", role: "world" },
];

const INTERFACE: readonly Row[] = [
  ["cursor", "Cursor", "blip", "wood"],
  ["select", "Select", "pop", "glass"],
  ["error", "Error", "buzz", "metal"],
  ["page", "Page Turn", "scrape", "paper", 0.24],
  ["menu-open", "Menu Open", "rise", "paper", 0.2],
  ["menu-close", "Menu Close", "fall", "paper", 0.2],
  ["pause", "Pause", "fall", "glass"],
  ["equip", "Equip", "strike", "metal", 0.18],
  ["unequip", "Unequip", "swing", "cloth", 0.18],
  ["buy", "Buy", "ring", "metal", 0.3],
  ["sell", "Sell", "rattle", "metal", 0.3],
  ["save", "Save", "chime", "glass", 0.42],
];

const COMBAT: readonly Row[] = [
  ["sword-hit", "Sword Hit", "strike", "metal"],
  ["blunt-hit", "Blunt Hit", "impact", "wood"],
  ["pierce-hit", "Pierce Hit", "strike", "flesh"],
  ["miss", "Miss", "swing", "paper"],
  ["guard", "Guard", "impact", "stone"],
  ["parry", "Parry", "ring", "metal", 0.45],
  ["critical", "Critical Hit", "impact", "metal"],
  ["bow-shot", "Bow Shot", "strike", "wood", 0.18],
  ["cast", "Spell Cast", "rise", "voice"],
  ["fire-spell", "Fire Spell", "rumble", "fire", 0.6],
  ["ice-spell", "Ice Spell", "ring", "glass"],
  ["lightning-spell", "Lightning Spell", "strike", "energy"],
  ["earth-spell", "Earth Spell", "rumble", "earth"],
  ["wind-spell", "Wind Spell", "whir", "cloth", 0.5],
  ["buff", "Buff", "rise", "energy"],
  ["debuff", "Debuff", "fall", "energy"],
  ["poison-tick", "Poison Tick", "pop", "water"],
  ["enemy-hurt", "Enemy Hurt", "impact", "voice"],
  ["enemy-die", "Enemy Defeated", "knell", "flesh"],
  ["player-die", "Player Defeated", "knell", "voice", 0.8],
  ["enemy-notice", "Enemy Notices", "rise", "metal"],
];

const WORLD: readonly Row[] = [
  ["footstep", "Footstep", "strike", "earth"],
  ["footstep-stone", "Footstep (Stone)", "strike", "stone"],
  ["footstep-wood", "Footstep (Wood)", "strike", "wood"],
  ["footstep-water", "Footstep (Water)", "strike", "water"],
  ["pickup", "Pick Up", "chirp", "wood"],
  ["coin", "Coins", "ring", "metal"],
  ["drink", "Drink", "pop", "water", 0.35],
  ["eat", "Eat", "rattle", "paper", 0.3],
  ["switch", "Switch", "strike", "metal", 0.14],
  ["lever", "Lever", "scrape", "metal", 0.35],
  ["unlock", "Unlock", "rattle", "metal", 0.32],
  ["gate", "Gate", "scrape", "metal", 0.8],
  ["break-wood", "Wood Breaking", "rattle", "wood"],
  ["break-glass", "Glass Breaking", "rattle", "glass"],
  ["rubble", "Rubble", "rumble", "stone", 0.6],
  ["splash", "Splash", "rumble", "water"],
  ["flame-up", "Flame Up", "whir", "fire"],
  ["machine-start", "Machine Start", "whir", "metal", 0.7],
  ["alarm", "Alarm", "buzz", "metal", 0.9],
  ["thunder", "Thunder", "rumble", "earth", 1.4],
  ["craft", "Craft", "rattle", "metal"],
  ["dig", "Dig", "scrape", "earth"],
  ["teleport", "Teleport", "whir", "energy", 0.55],
];

const JINGLES: readonly Row[] = [
  ["level-up", "Level Up", "chime", "voice", 0.9],
  ["victory", "Victory Fanfare", "chime", "metal", 1.1],
  ["item-get", "Item Get", "chime", "wood", 0.7],
  ["quest-complete", "Quest Complete", "chime", "stone", 1],
  ["game-over", "Game Over", "knell", "earth", 1.6],
  ["secret", "Secret Found", "chime", "glass", 0.8],
];

export const STARTER_SOUND_SPECS: readonly SoundSpec[] = [
  ...OLDEST,
  ...specsOf("interface", INTERFACE),
  ...specsOf("combat", COMBAT).map((spec) =>
    spec.id === "lightning-spell" ? { ...spec, root: "a4" } : spec,
  ),
  ...specsOf("world", WORLD),
  ...specsOf("jingle", JINGLES),
];
