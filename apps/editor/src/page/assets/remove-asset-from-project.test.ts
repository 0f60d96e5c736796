import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import { PACKS } from "@halvane/shared/content/packs/registry";
import { createSampleProjectBundle } from "@halvane/shared/content/sample-game/sample-game";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { Asset } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import { ValidationMemory } from "@halvane/shared/validation/memory";
import { validateProject } from "@halvane/shared/validation/validate-project";
import { produce } from "immer";
import { describe, expect, it } from "vitest";
import { removeAssetFromProject } from "./remove-asset-from-project";

/** Issues that the author can fix by choosing a different picture or sound, or none. */
const CHOSEN_ON_SCREEN = [
  /^Map: .* (Event-page sprite|Dialogue portrait|Music|Battle music|Battle background|Parallax layer) asset/,
  /^Map: .* \/ Event: .* Audio asset/,
  /^(Actor|Enemy): .* (sprite|portrait|shadow) asset/,
  /^Skill: .* (icon|effect|projectile) asset/,
  /^Skill: .* Animation action/,
  /^Item: .* icon asset/,
  /^Status effects \/ .* icon asset/,
  /^Tilesets \/ .* image asset/,
  /^Animations \/ .* marker asset/,
];

const create = (choices: object) => createProjectBundle({ ...DEFAULT_PROJECT_OPTIONS, ...choices });

function takeOut(bundle: ProjectBundle, assets: readonly Asset[]): ProjectBundle {
  return produce(bundle, (draft) => {
    for (const { id } of assets) removeAssetFromProject(draft as ProjectBundle, id);
  });
}

describe("after removing any asset, every error can be fixed with a control", () => {
  it.each<{ project: string; createBundle: () => ProjectBundle }>([
    { project: "the starter art", createBundle: () => create({ template: "themed-starter-assets" }) },
    { project: "the sample game", createBundle: createSampleProjectBundle },
    ...PACKS.map(({ id, name }) => ({
      project: name,
      createBundle: () => create({ template: "blank", genrePackId: id }),
    })),
  ])("$project", ({ createBundle }) => {
    const bundle = createBundle();
    const memory = new ValidationMemory();
    const unmendable = new Set<string>();
    // Removes all assets of a role at once, which is faster. Their issues never hide each other.
    for (const role of new Set(bundle.assets.map(({ metadata }) => metadata.role))) {
      const left = takeOut(
        bundle,
        bundle.assets.filter(({ metadata }) => metadata.role === role),
      );
      for (const issue of validateProject(left, memory)) {
        const text = `${issue.location} ${issue.message}`;
        const isMendable = CHOSEN_ON_SCREEN.some((pattern) => pattern.test(text));
        if (issue.severity === "error" && !isMendable) unmendable.add(text);
      }
    }
    expect([...unmendable]).toEqual([]);
  });
});

it("moves an event's picture to its pages, and removes overlays and sound settings", () => {
  const bundle = createSmallProject();
  const event = bundle.maps[0]!.events.find(({ spriteAssetId }) => spriteAssetId === "asset-hero")!;
  const [clip] = bundle.animations;
  event.animationSetId = "hero";
  event.pages = [event.pages[0]!, { ...event.pages[0]!, id: "page-other", spriteAssetId: "asset-other" }];
  clip!.assetId = "asset-body";
  clip!.overlays = ["asset-hero", "asset-cape"].map((assetId) => ({
    kind: "effect",
    assetId,
    frameWidth: 16,
    frameHeight: 16,
    originX: 8,
    originY: 16,
    layer: "auto",
  }));
  const left = takeOut(bundle, [bundle.assets[0]!, bundle.assets[1]!]);
  const { pages, ...own } = left.maps[0]!.events.find(({ id }) => id === event.id)!;
  expect(own).not.toHaveProperty("spriteAssetId");
  expect(pages.map(({ spriteAssetId, animationSetId }) => [spriteAssetId, animationSetId])).toEqual([
    ["asset-hero", "hero"],
    ["asset-other", "hero"],
  ]);
  expect(left.animations.map(({ overlays }) => overlays?.map(({ assetId }) => assetId))).toEqual([
    ["asset-cape"],
  ]);
  expect(left.audio).toEqual([]);
  expect(left.database).toBe(bundle.database);
});
