/*
 * Checks how clips and sheets are grouped into characters, which records a project still needs for
 * one, and how a character gets its skills. Small builders make records that pass the real
 * schemas, and several cases group them with characterCollections before handing one collection to
 * recordsToInstall or characterLike. The install and skill cases share one set of fighter clips
 * and slice it by position, so reordering those clips changes what they test. One case runs on the
 * stock art itself instead of built records.
 */
import { describe, expect, it } from "vitest";
import { type Actor, ActorSchema } from "../../model/actors";
import { type AnimationClip, AnimationClipSchema } from "../../model/animations";
import { type Asset, AssetSchema } from "../../model/assets";
import { DEFAULT_PROJECT_OPTIONS } from "../../model/project-options";
import { type Skill, SkillSchema } from "../../model/skills";
import { createProjectBundle } from "../new-project/new-project";
import { availableArt, createStockArt } from "./available-art";
import { characterCollections, facingCount, hasCombat } from "./character-collections";
import { characterActions } from "./character-skills";
import { previewedClip } from "./clip-preview";
import { characterLike, collectionAssetIds, recordsToInstall } from "./wear-collection";

/**
 * The path lies outside assets/renaissance/, so characterCollections accepts these sheets only
 * because parsing leaves their source as "imported".
 */
const sheet = (id: string, more: Partial<Asset> = {}): Asset =>
  AssetSchema.parse({
    id,
    name: id,
    type: "image",
    category: "sprites",
    path: `assets/sprites/${id}.png`,
    metadata: { role: "sprite-sheet" },
    ...more,
  });

type Part = "attack" | "projectile";
/**
 * Puts the attack box or projectile event in the first frame; without `part`, the clip counts as
 * neither melee nor ranged. The projectile names the arrow asset, so a ranged clip needs a second
 * asset besides its sheet. The second frame relies on the schema to fill in its boxes and events,
 * which hasAttackBox and hasProjectile read.
 */
const clip = (assetId: string, action: string, direction: AnimationClip["direction"], part?: Part) =>
  AnimationClipSchema.parse({
    id: `${assetId}.${action}.${direction}`,
    name: action,
    assetId,
    action,
    direction,
    loop: true,
    frames: [
      {
        frame: 0,
        durationMs: 100,
        boxes:
          part === "attack"
            ? [{ id: "blade", kind: "attack", shape: { shape: "circle", x: 0, y: 0, radius: 4 } }]
            : [],
        events:
          part === "projectile"
            ? [
                {
                  type: "projectile",
                  assetId: "arrow",
                  attachmentId: "main-hand",
                  speed: 90,
                  lifetimeMs: 900,
                },
              ]
            : [],
      },
      { frame: 1, durationMs: 50 },
    ],
  });

/**
 * Starts from the first actor of a default project, so a case only states the fields that it
 * depends on.
 */
const actor = (changes: Partial<Actor>): Actor => {
  const [hero] = createProjectBundle(DEFAULT_PROJECT_OPTIONS).database.actors;
  return ActorSchema.parse({ ...hero, ...changes });
};

/**
 * "slam" comes before "sword-attack1" on purpose: the skill cases can then tell a preferred action
 * from the first melee clip.
 */
const FIGHTER = [
  clip("fighter", "walk", "south"),
  clip("fighter", "slam", "south", "attack"),
  clip("fighter", "sword-attack1", "south", "attack"),
  clip("fighter", "long-bow", "south", "projectile"),
];

describe("character collections", () => {
  it("include characters with an idle or walk clip, heroes first, then those that an actor uses", () => {
    const assets = ["zoe", "amy", "actress", "statue", "asset-prop-tree", "lyra-sheet"].map((id) =>
      sheet(id),
    );
    // The statue drops out because "shine" is neither idle nor walk, and the tree because of its
    // id prefix. The last clip shares a sheet with "lyra-sheet" but has its own owner, so one
    // sheet yields two collections.
    const animations = [
      ...assets.map(({ id }) => clip(id, id === "statue" ? "shine" : "idle", "south")),
      { ...clip("lyra-sheet", "walk", "east"), ownerId: "lyra" },
    ];
    // The explicit undefined overrides the default hero's animation set, which would otherwise win
    // over the sprite when the actor is matched to a key.
    const actors = [actor({ id: "a", name: "Star", spriteAssetId: "actress", animationSetId: undefined })];
    const collections = characterCollections({ assets, animations }, actors);
    expect(collections.map(({ key }) => key)).toEqual(["lyra", "actress", "amy", "lyra-sheet", "zoe"]);
    expect(collections.map(({ name }) => name)).toEqual([
      "Lyra · Ranger",
      "Star",
      "amy",
      "lyra-sheet",
      "zoe",
    ]);
  });

  it("contain the whole illustrated cast, with battle animations", () => {
    const stock = createStockArt();
    const collections = characterCollections(stock, []);
    const heroes = collections.slice(0, 6);
    expect(heroes.map(({ key }) => key)).toEqual(["tobble", "lyra", "mateo", "nadia", "orin", "rosa"]);
    for (const hero of heroes) {
      expect(hasCombat(hero)).toBe(true);
      expect(facingCount(hero)).toBe(8);
      expect(hero.portraitId).toBe(`asset-portrait-${hero.key}`);
    }
    // Each asset that a stock collection refers to must exist in the stock art, or installing the
    // character would leave a dangling id.
    const known = new Set(stock.assets.map(({ id }) => id));
    for (const collection of collections) {
      expect([...collectionAssetIds(collection)].filter((id) => !known.has(id))).toEqual([]);
    }
  });

  it("prefer the project's own records over stock art", () => {
    const stock = { assets: [sheet("amy"), sheet("zoe")], animations: [] };
    const own = sheet("amy", { name: "My Amy" });
    expect(availableArt({ assets: [own], animations: [] }, stock).assets.map(({ name }) => name)).toEqual([
      "My Amy",
      "zoe",
    ]);
  });

  it("install only records that the project lacks", () => {
    const art = { assets: [sheet("fighter"), sheet("arrow"), sheet("other")], animations: FIGHTER };
    const [fighter] = characterCollections(art, []);
    // The project already has the sheet and the walk clip. The arrow is still missing because the
    // long-bow clip fires it, while "other" is left out because nothing in the collection uses it.
    const missing = recordsToInstall({ assets: [art.assets[0]!], animations: [FIGHTER[0]!] }, fighter!, art);
    expect(missing.assets.map(({ id }) => id)).toEqual(["arrow"]);
    expect(missing.animations).toEqual(FIGHTER.slice(1));
  });
});

describe("a previewed clip", () => {
  it("falls back to the nearest side for a diagonal, then to the front", () => {
    const clips = [clip("a", "walk", "north"), clip("a", "walk", "south"), clip("a", "walk", "east")];
    const shown = (facing: AnimationClip["direction"]) => previewedClip(clips, "walk", facing)?.direction;
    expect([shown("north"), shown("northeast"), shown("west")]).toEqual(["north", "east", "south"]);
    // With only a north clip left, neither the side nor the front exists, so any clip of the
    // action will do.
    expect(previewedClip(clips.slice(0, 1), "walk", "west")?.direction).toBe("north");
    expect(previewedClip(clips, "run", "west")).toBeUndefined();
  });
});

describe("the skills of a new character", () => {
  it("are created from its melee and ranged attacks, and reused for the next character", () => {
    const first = characterActions([], FIGHTER, undefined);
    // The name comes from the action: "sword-attack1" loses its hyphen and final digit and becomes
    // "Sword attack".
    expect(first.newSkills).toMatchObject([
      { name: "Sword attack", animationAction: "sword-attack1", element: "physical", range: 42 },
      { name: "Long bow", projectileAssetId: "arrow", element: "physical", range: 720 },
    ]);
    for (const skill of first.newSkills) expect(SkillSchema.parse(skill)).toEqual(skill);
    // Created skills get fresh ids, so equal ids here prove that the second call found the
    // existing skills by action.
    expect(characterActions(first.newSkills, FIGHTER, undefined)).toEqual({
      skillIds: first.skillIds,
      newSkills: [],
    });
  });

  it("keep the base actor's skills that the clips can animate", () => {
    const skills = [
      { ...characterActions([], FIGHTER, undefined).newSkills[0]!, id: "slam", animationAction: "slam" },
      { id: "dance", animationAction: "dance" } as Skill,
    ];
    const base = actor({
      skillIds: ["dance", "slam", "gone"],
      learnedSkills: [
        { skillId: "dance", level: 2 },
        { skillId: "slam", level: 3 },
      ],
      nickname: "The Old",
      portraitAssetId: "asset-portrait-old",
    });
    // Leaving out the long-bow clip means no ranged skill can be created, and "slam" already
    // covers melee. That is why no new skills are expected, even though a sword clip is present.
    const art = { assets: [sheet("fighter")], animations: FIGHTER.slice(0, 3) };
    const [fighter] = characterCollections(art, []);
    const { actor: made, newSkills } = characterLike(base, "New", fighter!, skills);
    expect(newSkills).toEqual([]);
    expect(ActorSchema.parse(made)).toMatchObject({
      name: "New",
      nickname: "",
      skillIds: ["slam"],
      learnedSkills: [{ skillId: "slam", level: 3 }],
      spriteAssetId: "fighter",
      animationSetId: "fighter",
      stats: base.stats,
    });
    expect(made.portraitAssetId).toBeUndefined();
    expect(made.id).not.toBe(base.id);
  });

  it("are empty for a character who can only walk", () => {
    expect(characterActions([], FIGHTER.slice(0, 1), undefined)).toEqual({ skillIds: [], newSkills: [] });
  });
});
