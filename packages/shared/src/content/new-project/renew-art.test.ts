/*
 * Checks that applyRenaissanceArt brings a project with older drawings up to date: assets, clips,
 * overlays, tilesets, stamps, widgets and the practice weapons. The function works in place, so
 * the tests either read the returned bundle or look at the objects they put in. createOldProject
 * supplies the hero's old state; tests of other parts change a small project directly.
 */
import { describe, expect, it } from "vitest";
import { createSmallProject } from "../../fixtures/small-project";
import { ProjectBundleSchema } from "../../model/bundle";
import { createProductionPackAssets, createProductionPackClips } from "../starter/pictures/renaissance-art";
import { createStarterTilesets } from "../starter/tilesets/starter-tilesets";
import { applyRenaissanceArt } from "./renew-art";

/** A project with the old drawing of the hero, whose sword is a separate overlay. */
function createOldProject() {
  // Takes today's sheets and clip and makes them look old, with another path, the
  // "production-pack" tag and an overlay. The ids stay current, because the renewal finds its
  // records by id.
  const bundle = createSmallProject();
  const heroSheets = createProductionPackAssets().filter(({ id }) =>
    id.startsWith("asset-sprite-tobble-idle"),
  );
  const clip = createProductionPackClips().find(({ id }) => id === "tobble.idle.s")!;
  const overlay = { ...heroSheets[0]!, id: "asset-overlay-old-sword" };
  // The overlay and the GUI panel are here to be removed: the first because the hero's clip uses
  // it, the second because of its id.
  bundle.assets.push(
    ...heroSheets.map((asset) => ({ ...asset, path: "assets/sprites/old.png", tags: ["production-pack"] })),
    overlay,
    { ...overlay, id: "asset-gui-panel" },
  );
  bundle.animations.push({
    ...clip,
    tags: ["tobble", "production-pack", "renaissance"],
    overlays: [
      {
        kind: "weapon",
        assetId: overlay.id,
        frameWidth: 1,
        frameHeight: 1,
        originX: 0,
        originY: 0,
        layer: "auto",
      },
    ],
  });
  return bundle;
}

describe("the renaissance art", () => {
  it("replaces old drawings and removes their overlays", () => {
    const bundle = applyRenaissanceArt(createOldProject());
    const ids = bundle.assets.map(({ id }) => id);
    // The id survives while the path changes, so references to the sheet stay valid.
    expect(bundle.assets.find(({ id }) => id === "asset-sprite-tobble-idle")!.path).toBe(
      "assets/renaissance/sprite-tobble-idle.png",
    );
    expect(ids).not.toContain("asset-overlay-old-sword");
    expect(ids).not.toContain("asset-gui-panel");
    const idle = bundle.animations.find(({ id }) => id === "tobble.idle.s")!;
    // The key itself must be gone; an overlays field set to undefined would fail.
    expect(idle).not.toHaveProperty("overlays");
    // "renaissance" was already among the old tags and must not appear twice.
    expect(idle.tags).toEqual(["tobble", "renaissance"]);
  });

  it("adds the hero's long weapons, with skills and items to try them", () => {
    const bundle = applyRenaissanceArt(createOldProject());
    expect(bundle.animations.filter(({ action }) => action === "spear-thrust")).toHaveLength(8);
    // The old project lacks this sheet. It has to arrive together with the clips that use it.
    expect(bundle.assets.some(({ id }) => id === "asset-sprite-tobble-spear")).toBe(true);
    const names = bundle.database.items
      .filter(({ tags }) => tags.includes("training"))
      .map(({ name }) => name);
    // The project has no pictures of arrows and bolts, so there are no ranged weapons.
    expect(names).toEqual(["Greatsword", "Spear", "Dagger", "Hammer"]);
    expect(bundle.database.skills.find(({ id }) => id === "skill-verdant-spear")).toMatchObject({
      contactGeometry: "animation",
      animationAction: "spear-thrust",
    });
    // The added records must already be complete: if the schema filled in a default or dropped a
    // key, the two sides would differ.
    expect(ProjectBundleSchema.parse(bundle)).toEqual(bundle);
  });

  it("changes nothing when run again", () => {
    const once = applyRenaissanceArt(createOldProject());
    // The second run gets a copy. Without it, both sides would be the same object and the
    // comparison would hold whatever the run changed.
    expect(applyRenaissanceArt(structuredClone(once))).toEqual(once);
  });

  it("turns widgets with retired pictures into panels", () => {
    const bundle = createSmallProject();
    // With a screen other than the battle HUD, restyleBattleHud returns at once, so the result
    // shows only what retiring the picture did.
    const layout = { ...bundle.gui[0]!, screen: "main-menu" as const };
    const widget = { ...layout.widgets[0]!, type: "image" as const, binding: "asset:asset-gui-panel" };
    bundle.gui = [{ ...layout, widgets: [widget] }];
    expect(applyRenaissanceArt(bundle).gui[0]!.widgets[0]).toMatchObject({
      type: "panel",
      binding: "",
      color: "#132823",
    });
  });
});

it("offers the training weapons at a rack in the village", () => {
  const bundle = createOldProject();
  const [map] = bundle.maps;
  const event = { ...structuredClone(map!.events[0]!), id: "prop-village-dummy" };
  bundle.maps = [{ ...map!, id: "map-village", events: [event] }];
  applyRenaissanceArt(bundle);
  // `event` is the object inside the bundle, not a copy, so the change made in place can be read
  // from it.
  expect(event.name).toBe("Weapon practice rack");
  expect(event.pages[0]!.commands.map(({ type }) => type)).toEqual(["showText", "showChoices"]);
});

it("updates the project's starter tilesets, adds none, and removes stamps of the old ones", () => {
  const bundle = createSmallProject();
  const forest = createStarterTilesets().find(({ id }) => id === "tileset-forest")!;
  // Cuts the tileset to its first 64 tiles and renames it, to stand for an older edition under the
  // same id.
  bundle.tilesets.push({ ...forest, tiles: forest.tiles.slice(0, 64), name: "Old forest" });
  const count = bundle.tilesets.length;
  applyRenaissanceArt(bundle);
  expect(bundle.tilesets).toHaveLength(count);
  // The renewed tileset takes the old one's place in the list, and its name and tiles are both
  // replaced.
  expect(bundle.tilesets.at(-1)).toEqual(forest);
  expect(new Set(bundle.mapStamps.map(({ tilesetId }) => tilesetId))).toContain("tileset-forest");
  // The project has no village tileset, so stamps for it would refer to nothing.
  expect(bundle.mapStamps.some(({ tilesetId }) => tilesetId === "tileset-village")).toBe(false);
});
