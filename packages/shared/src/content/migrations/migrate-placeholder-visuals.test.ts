/*
 * Runs the placeholder migration on whole projects and compares the result with the input, the
 * validator and a second run. Many cases edit a fresh old sample, migrate it, and look at what was
 * replaced, preserved or renamed. The `verifiedAssetIds` argument steers them: shippedIds lists
 * the old pictures with a known digest, a shorter list makes the others count as edited, and
 * without a list none does. The last cases cover when the migration is offered, and a small
 * project with its own stamps.
 */
import { beforeEach, describe, expect, it } from "vitest";
import { withMirroredClip } from "../../animation/mirror-clip";
import { createSmallProject } from "../../fixtures/small-project";
import { type AnimationClip, clipOwnerKey } from "../../model/animations";
import type { Asset } from "../../model/assets";
import { type ProjectBundle, ProjectBundleSchema } from "../../model/bundle";
import { DEFAULT_PROJECT_OPTIONS } from "../../model/project-options";
import { collectGameText, reviewGameText } from "../../text/game-text";
import { validateProject } from "../../validation/validate-project";
import { createProjectBundle } from "../new-project/new-project";
import { createStarterAnimationClips } from "../starter/figures/starter-clips";
import { createProductionPackClips } from "../starter/pictures/renaissance-art";
import { unmarkAuthorsClips } from "./authors-clips";
import { createOldSample } from "./fixtures/old-sample";
import { inspectPlaceholderVisuals } from "./inspect-placeholder-visuals";
import {
  LEGACY_PLACEHOLDERS,
  LEGACY_PRODUCTION_SPRITES,
  LEGACY_STARTER_ALIASES,
  legacyReplacement,
} from "./legacy-assets";
import { legacyPlaceholderSha256 } from "./legacy-digests";
import { migratePlaceholderVisuals } from "./migrate-placeholder-visuals";

const errorsOf = (bundle: ProjectBundle) =>
  validateProject(bundle)
    .filter(({ severity }) => severity === "error")
    .map(({ id }) => id);
/**
 * Plays the part of the file check: an asset counts as unchanged as soon as a digest is known for
 * its id. No file is read or hashed here.
 */
const shippedIds = ({ assets }: ProjectBundle) =>
  assets.map(({ id }) => id).filter((id) => legacyPlaceholderSha256(id) !== undefined);
const assetOf = (bundle: ProjectBundle, id: string) => bundle.assets.find((asset) => asset.id === id);

let old: ProjectBundle;
// Tests push to and edit this project directly, so each one needs a new copy.
beforeEach(() => {
  old = createOldSample();
});

it("has a current replacement for every old picture", () => {
  const { bundle } = migratePlaceholderVisuals(old);
  const held = new Set(bundle.assets.map(({ id }) => id));
  const oldIds = Object.keys({
    ...LEGACY_PLACEHOLDERS,
    ...LEGACY_STARTER_ALIASES,
    ...LEGACY_PRODUCTION_SPRITES,
  });
  // An old id without a replacement fails here too, because `undefined` isn't in the set.
  expect(oldIds.filter((id) => !held.has(legacyReplacement(id)!))).toEqual([]);
});

it("migrates an old sample to the current art without new errors, and doesn't change the original", () => {
  const before = structuredClone(old);
  expect(errorsOf(old)).toEqual([]);
  const { bundle, report } = migratePlaceholderVisuals(old, { verifiedAssetIds: shippedIds(old) });
  expect(old).toEqual(before);
  expect(errorsOf(bundle)).toEqual([]);
  expect(ProjectBundleSchema.parse(bundle)).toEqual(bundle);

  const migrated = report.migratedPlaceholderAssetIds;
  expect(migrated).toHaveLength(37 - 1);
  expect(report.preservedAssetIds).toEqual([
    "asset-sprite-nerio",
    "asset-portrait-nerio",
    "asset-portrait-elder",
  ]);
  // Searches the whole project for leftovers. The closing quote is part of both patterns, so
  // `asset-sprite-tobble` wouldn't be found inside `asset-sprite-tobble-idle`.
  const named = JSON.stringify(bundle);
  expect(migrated.filter((id) => named.includes(`"${id}"`) || named.includes(`asset:${id}"`))).toEqual([]);
  // These are the last steps of the migration, in order: current clips, theme, sample title. The
  // theme entry appears because the old sample has no theme of its own.
  expect(report.changes.slice(-3).map(({ kind }) => kind)).toEqual(["animation", "theme", "branding"]);
});

it("changes nothing when run again", () => {
  const { bundle } = migratePlaceholderVisuals(old, { verifiedAssetIds: shippedIds(old) });
  // The hero's old pictures are still in the project.
  expect(inspectPlaceholderVisuals(bundle).canMigrate).toBe(true);
  expect(migratePlaceholderVisuals(bundle, { verifiedAssetIds: shippedIds(bundle) }).bundle).toEqual(bundle);
});

describe("clips of old figures", () => {
  // Evaluated while the tests are collected, before `beforeEach` has run, so it can't use `old`.
  // The ids have the form that they get when the hero is renamed.
  const shippedOnly = createOldSample().animations.map(({ id }) => id.replace("nerio.", "tobble."));
  /** Clips of an old figure other than the hero, because the hero's pictures always stay. */
  const brutesClips = () =>
    old.animations
      .filter(({ action }) => action === "walk")
      .map((clip) => ({
        ...structuredClone(clip),
        id: clip.id.replace("nerio", "brute"),
        assetId: "asset-brute",
        ownerId: "brute",
      }));
  // Each function edits the given array in place and returns the clip to look for after the
  // migration. The array itself goes into the project.
  const edits: Record<string, (clips: AnimationClip[]) => AnimationClip> = {
    "a changed duration": (clips) => {
      clips[1]!.frames[0]!.durationMs = 400;
      return clips[1]!;
    },
    "an added box": (clips) => {
      const shape = { shape: "circle", x: 0, y: 0, radius: 9 } as const;
      clips[2]!.frames[1]!.boxes.push({ id: "hit", kind: "attack", shape, damageMultiplier: 1 });
      return clips[2]!;
    },
    "a mirrored clip that replaces a shipped one": (clips) => {
      // The result is a new list, but the test holds the array that was passed in, so its contents
      // are exchanged.
      const { clips: mirroredClips, mirrored } = withMirroredClip(clips, clips[1]!)!;
      clips.splice(0, clips.length, ...mirroredClips);
      return mirrored;
    },
    "a copy": (clips) => {
      // The frames are those of the shipped clip. The new id is enough to make the copy the
      // author's.
      clips.push({ ...structuredClone(clips[0]!), id: "clip-copy" });
      return clips.at(-1)!;
    },
  };

  it.each(Object.keys(edits))(
    "stay with their picture after an edit (%s), also in the next migration",
    (edit) => {
      const clips = brutesClips();
      const { id, frames } = edits[edit]!(clips);
      old.animations.push(...clips);
      // `asset-brute` is on this list, so what keeps the picture is the edited clip and not a
      // changed file.
      const verifiedAssetIds = shippedIds(old);
      const { bundle, report } = migratePlaceholderVisuals(old, { verifiedAssetIds });
      expect(report.preservedAssetIds).toContain("asset-brute");
      expect(assetOf(bundle, "asset-brute")).toEqual(assetOf(old, "asset-brute"));
      expect(bundle.animations.find((clip) => clip.id === id)?.frames).toEqual(frames);
      // The edit must still be recognized in the migrated project, where the first run may have
      // changed the clip's tags.
      expect(migratePlaceholderVisuals(bundle, { verifiedAssetIds }).bundle).toEqual(bundle);
      expect(errorsOf(bundle)).toEqual([]);
    },
  );

  it("keep their tag if they are unedited", () => {
    const clips = [...createStarterAnimationClips(), ...createProductionPackClips()];
    const asOnceShipped = clips.map((clip) => ({ ...clip, tags: ["starter-art"] }));
    // Edits the tags in place. A shipped clip mistaken for an edited one would end up without tags
    // and show in the list below.
    unmarkAuthorsClips(asOnceShipped);
    expect(asOnceShipped.filter(({ tags }) => tags.length === 0)).toEqual([]);
  });

  it("are removed if unedited, even if another clip of the character was edited", () => {
    old.animations.push(...brutesClips());
    // Edits a clip of the hero, not of the brute. Of the old clips of both figures, just this one
    // stays, under its renamed id.
    old.animations[0]!.frames[0]!.durationMs = 400;
    const { bundle } = migratePlaceholderVisuals(old, { verifiedAssetIds: shippedIds(old) });
    expect(assetOf(bundle, "asset-brute")).toBeUndefined();
    const left = bundle.animations.filter(({ assetId }) =>
      ["asset-brute", "asset-sprite-nerio"].includes(assetId),
    );
    expect(left.map(({ id }) => id)).toEqual([shippedOnly[0]]);
    expect(migratePlaceholderVisuals(bundle, { verifiedAssetIds: shippedIds(bundle) }).bundle).toEqual(
      bundle,
    );
    expect(errorsOf(bundle)).toEqual([]);
  });
});

it("gives the old hero his current look, including clips", () => {
  const { bundle } = migratePlaceholderVisuals(old, { verifiedAssetIds: shippedIds(old) });
  const hero = bundle.database.actors[0]!;
  expect(hero).toMatchObject({
    id: "actor-tobble",
    name: "Tobble",
    spriteAssetId: "asset-sprite-tobble-idle",
    animationSetId: "tobble",
    portraitAssetId: "asset-portrait-tobble",
    shadowAssetId: "asset-shadow-character",
  });
  expect(bundle.manifest.settings.startingActorId).toBe("actor-tobble");
  const idle = bundle.animations.filter((clip) => clipOwnerKey(clip) === "tobble" && clip.action === "idle");
  expect(idle).toHaveLength(8);
  expect(new Set(idle.map(({ assetId }) => assetId))).toEqual(new Set(["asset-sprite-tobble-idle"]));
  expect(assetOf(bundle, "asset-sprite-nerio")?.path).toBe("assets/sprites/nerio.png");
  // The old action has no clip in the current art, so the skill loses it and plays the default.
  expect(bundle.database.skills[0]!.animationAction).toBeUndefined();
});

it("keeps translations, files and the author's own ids when the hero is renamed", () => {
  const own: Asset = {
    ...old.assets[0]!,
    id: "asset-own",
    name: "Nerio's hat",
    path: "assets/Nerio-hat.png",
    tags: [],
  };
  old.assets.push(own);
  // This key already has the new id. Its text must win over any text whose key becomes the same by
  // renaming.
  old.locales.fr!.game["actor.actor-tobble.name"] = "Tobi";
  const stale = (bundle: ProjectBundle) =>
    reviewGameText(bundle, { fr: bundle.locales.fr!.game }, "fr", collectGameText(bundle)).stale;
  const { bundle } = migratePlaceholderVisuals(old);
  expect(assetOf(bundle, "asset-own")).toEqual({ ...own, name: "Tobble's hat" });
  expect(stale(bundle)).toEqual([]);
  // The source text in the second key is renamed with the dialogue, or the translation would no
  // longer be found. The French text stays, because `é` doesn't match the search for `nerio`.
  expect(bundle.locales.fr!.game).toEqual({
    "actor.actor-tobble.name": "Tobi",
    "text:Tobble, wake up!": "Debout, Nério !",
  });

  // The new id is now taken, so renaming would give two actors the same id. The old id stays, and
  // so does the reference in the settings.
  old.database.actors.push({ ...old.database.actors[0]!, id: "actor-tobble" });
  const both = migratePlaceholderVisuals(old).bundle;
  expect(both.database.actors.map(({ id }) => id)).toEqual(["actor-nerio", "actor-tobble"]);
  expect(both.manifest.settings.startingActorId).toBe("actor-nerio");
});

it("keeps edited pictures, pictures whose cells the author uses, and pictures whose new id is taken", () => {
  const [vale] = old.assets.filter(({ id }) => id === "asset-vale");
  // Without a shipped tag, this asset counts as the author's. It holds the id that `asset-vale`
  // would be replaced with, so `asset-vale` has to stay.
  old.assets.push({ ...vale!, id: legacyReplacement("asset-vale")!, path: "assets/mine.png", tags: [] });
  old.tilesets.push({ ...old.tilesets[0]!, id: "tileset-own", assetId: "asset-field-tiles" });
  // The empty tags mark the clip as the author's, so `asset-brute` must keep its cells.
  const wave = { ...old.animations[0]!, id: "clip-wave", assetId: "asset-brute", ownerId: "brute", tags: [] };
  old.animations.push(wave);
  old.database.enemies.push({
    ...old.database.enemies[0]!,
    id: "enemy-brute",
    spriteAssetId: "asset-brute",
    animationSetId: "brute",
  });
  const kept = ["asset-crawler", "asset-brute", "asset-vale", "asset-field-tiles"];
  // Leaving the id out has the effect of a changed file.
  const verifiedAssetIds = shippedIds(old).filter((id) => id !== "asset-crawler");
  const { bundle, report } = migratePlaceholderVisuals(old, { verifiedAssetIds });
  expect(report.preservedAssetIds).toEqual(expect.arrayContaining(kept));
  for (const id of kept) expect(assetOf(bundle, id)).toEqual(assetOf(old, id));
  expect(bundle.database.enemies[0]!.spriteAssetId).toBe("asset-crawler");
  expect(bundle.database.enemies.at(-1)).toMatchObject({
    spriteAssetId: "asset-brute",
    animationSetId: "brute",
  });
  expect(bundle.animations.find(({ id }) => id === wave.id)?.assetId).toBe("asset-brute");
  expect(errorsOf(bundle)).toEqual([]);
});

it("gives the current character all clips, even if a clip of an edited old sheet has the same id", () => {
  const sheet = "asset-sprite-tobble";
  // Without an `ownerId`, the clip belongs to its sheet: its owner key is the asset id.
  const { ownerId: _own, ...clip } = old.animations[0]!;
  old.animations.push({ ...clip, id: "tobble.idle.s", assetId: sheet });
  // All old assets except `asset-hero` count as edited, so the old sheet and its clip stay.
  const { bundle } = migratePlaceholderVisuals(old, { verifiedAssetIds: ["asset-hero"] });
  const idle = bundle.animations.filter(
    ({ action, direction }) => action === "idle" && direction === "south",
  );
  expect(idle.filter((clip) => clipOwnerKey(clip) === "tobble")).toHaveLength(1);
  expect(idle.filter((clip) => clipOwnerKey(clip) === sheet)).toHaveLength(1);
  expect(errorsOf(bundle)).toEqual([]);
});

it("keeps the look of every page of an event", () => {
  const { bundle } = migratePlaceholderVisuals(old);
  const guide = bundle.maps[0]!.events[0]!;
  expect(guide).toMatchObject({ spriteAssetId: "asset-sprite-orin-idle", animationSetId: "orin" });
  // The page has a look of its own, and must not take over that of the event around it.
  expect(guide.pages[1]).toMatchObject({
    spriteAssetId: "asset-sprite-merchant",
    animationSetId: "asset-sprite-merchant",
  });
});

it("offers the migration only for old art, the old palette and old sample titles", () => {
  const options = { ...DEFAULT_PROJECT_OPTIONS, template: "starter-assets" as const };
  const current = createProjectBundle(options);
  const offered = () => inspectPlaceholderVisuals(current).canMigrate;
  expect(offered()).toBe(false);
  expect(inspectPlaceholderVisuals(createProjectBundle({ ...options, template: "blank" })).canMigrate).toBe(
    true,
  );

  current.database.actors[0]!.id = "actor-tobble";
  current.manifest.gameTitle = "Tobble vs. Zombies";
  expect(offered()).toBe(false);
  current.manifest.gameTitle = "Tobble versus Zombies";
  expect(offered()).toBe(true);
  // Takes the old title out again, so that the checks below depend on the added asset.
  current.manifest.gameTitle = "Mine";
  const [crawler] = old.assets.filter(({ id }) => id === "asset-crawler");
  // The id of an old picture isn't enough. The path has to match too.
  current.assets.push({ ...crawler!, path: "assets/sprites/other.png" });
  expect(offered()).toBe(false);
  // The same path with Windows separators must be recognized as well.
  current.assets.at(-1)!.path = "assets\\sprites\\crawler.png";
  expect(offered()).toBe(true);
});

it("adds only stamps whose tiles are in the project's tilesets", () => {
  const small = createSmallProject();
  const { bundle } = migratePlaceholderVisuals(small);
  // The input is unchanged by the migration, so a single added stamp would fail this comparison.
  expect(bundle.mapStamps).toEqual(small.mapStamps);
  expect(errorsOf(bundle)).toEqual([]);
});
