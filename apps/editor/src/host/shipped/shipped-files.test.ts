/*
 * Tests how shipped art, genre packs and their credits get into projects, and how placeholder art
 * is migrated, through a real ProjectService on a temporary folder. A small set of templates and a
 * stub of the shipped content stand behind the service. Short texts serve as pictures, so a test
 * can tell by reading a file whether it is the shipped one or the author's. The longer tests build
 * on the files and backups of their earlier steps, so the order of those steps matters.
 */
import { createHash } from "node:crypto";
import { mkdir, mkdtemp, readdir, readFile, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import { afterEach, beforeEach, expect, it } from "vitest";
import { removeFolder } from "../fixtures/remove-folder";
import { MAX_BACKUPS } from "../project/backups";
import { ProjectService } from "../project/project-service";
import type { ShippedContent } from "./shipped-files";
import { copyStarterArtIntoProject } from "./starter-art";

const LEGACY_TEXT = "placeholder of an earlier version";

const content: ShippedContent = {
  starterAssets: [
    { id: "asset-hero", path: "assets/sprites/hero.png" },
    { id: "asset-elf", path: "assets/sprites/elf.png" },
  ],
  // The pack names two files, but the templates contain just moon.png. This covers files without a
  // source, which are skipped and not counted.
  packFiles: (id) =>
    id === "moon" ? ["assets/sprites/moon.png", "assets/sprites/not-shipped.png"] : undefined,
  createSample: createSmallProject,
  legacyArt: {
    // Reports each asset of the bundle as a candidate, so the hash of its file alone decides what
    // migrates. The changed title marks a bundle as migrated, and a second migration is refused.
    inspect: (bundle) => ({
      detectedPlaceholderAssetIds: bundle.assets.map((asset) => asset.id),
      migratedPlaceholderAssetIds: [],
      preservedAssetIds: [],
      changes: [],
      canMigrate: bundle.manifest.gameTitle !== "Migrated",
    }),
    // The same hash for each id: writing LEGACY_TEXT to an asset's file makes it count as
    // untouched.
    sha256: () => createHash("sha256").update(LEGACY_TEXT).digest("hex"),
    migrate: (bundle, verifiedAssetIds) => ({
      bundle: { ...bundle, manifest: { ...bundle.manifest, gameTitle: "Migrated" } },
      report: {
        detectedPlaceholderAssetIds: [],
        migratedPlaceholderAssetIds: verifiedAssetIds,
        preservedAssetIds: [],
        changes: [],
        canMigrate: false,
      },
    }),
  },
};

let folder: string;
let service: ProjectService;
beforeEach(async () => {
  folder = await mkdtemp(path.join(tmpdir(), "halvane-shipped-"));
  const templates = path.join(folder, "templates");
  // The list of creators covers more than one copy brings along, and unused.png has no file at
  // all. So the tests can check that a project gets just the entries of its copied files.
  await put(templates, {
    "sample-action-rpg/assets/sprites/hero.png": "shipped hero",
    "sample-action-rpg/assets/sprites/elf.png": "shipped elf",
    "sample-action-rpg/assets/LICENSE-HALVANE-ORIGINAL-ASSETS.md": "license",
    "sample-action-rpg/assets/asset-manifest.json": JSON.stringify({
      schemaVersion: 1,
      entries: ["hero", "elf", "unused", "moon"].map((name) => ({ path: `assets/sprites/${name}.png` })),
    }),
    "sample-action-rpg/THIRD_PARTY_ASSETS.md": "report",
    "genre-packs/moon/assets/sprites/moon.png": "shipped moon",
  });
  service = new ProjectService(templates, content);
});
afterEach(() => removeFolder(folder));

/**
 * Overwrites existing files without going through the service, which is how the tests imitate
 * edits by an author or another program.
 */
async function put(root: string, files: Record<string, string>): Promise<void> {
  for (const [name, text] of Object.entries(files)) {
    await mkdir(path.dirname(path.join(root, name)), { recursive: true });
    await writeFile(path.join(root, name), text);
  }
}

const read = (...parts: string[]) => readFile(path.join(...parts), "utf8");

const listed = async (rootPath: string) =>
  JSON.parse(await read(rootPath, "assets/asset-manifest.json")).entries.map(
    ({ path }: { path: string }) => path,
  );

it("creates a sample with its art, licenses and credits", async () => {
  const options = {
    ...DEFAULT_PROJECT_OPTIONS,
    projectName: "My Sample",
    gameTitle: "My Game",
    genrePackId: "moon",
  };
  const { rootPath, bundle } = await service.createProject(folder, { ...options, template: "tobble-sample" });
  expect(bundle.manifest).toMatchObject({
    projectName: "My Sample",
    gameTitle: "My Game",
    developer: "Test team",
  });
  expect(await read(rootPath, "assets/sprites/hero.png")).toBe("shipped hero");
  expect(await read(rootPath, "assets/sprites/moon.png")).toBe("shipped moon");
  expect(await read(rootPath, "THIRD_PARTY_ASSETS.md")).toBe("report");
  // The shipped list also credits elf.png and unused.png, but neither was copied into this
  // project.
  expect(await listed(rootPath)).toEqual(["assets/sprites/hero.png", "assets/sprites/moon.png"]);
});

it("names the sample project's folder after the date, and never overwrites it", async () => {
  const { rootPath, bundle } = await service.createSampleProject(folder);
  expect(path.basename(rootPath)).toMatch(/^Tobble-vs-Zombies-Sample-\d{4}-\d{2}-\d{2}$/);
  expect((await service.openProject(rootPath)).bundle.maps).toEqual(bundle.maps);
  // The name contains the date but no time, so a second sample on the same day meets the folder of
  // the first.
  await expect(service.createSampleProject(folder)).rejects.toThrow("already exists and is not empty.");
});

const addStarterArt = (ids: string[]) =>
  service.change(service.requireRoot(), (root) => copyStarterArtIntoProject(root, ids, service.shipped));
const addPack = (id: string) => service.copyGenrePack(id, service.requireRoot());

it("adds starter art without replacing files, and backs up changed files before a genre pack replaces them", async () => {
  const { rootPath } = await service.createProject(folder, { ...DEFAULT_PROJECT_OPTIONS, template: "blank" });
  await put(rootPath, { "assets/sprites/hero.png": "my hero" });
  // One unknown id rejects the whole call. If elf.png had been copied anyway, the next call would
  // find it present and couldn't report one added file.
  await expect(addStarterArt(["asset-elf", "asset-none"])).rejects.toThrow(
    "Unknown bundled asset: asset-none",
  );
  expect(await addStarterArt(["asset-hero", "asset-elf"])).toEqual({ files: 1 });
  expect(await read(rootPath, "assets/sprites/hero.png")).toBe("my hero");
  // The author's own hero.png stayed, so the list must not credit it as shipped art.
  expect(await listed(rootPath)).toEqual(["assets/sprites/elf.png"]);

  await put(rootPath, { "THIRD_PARTY_ASSETS.md": "thanks" });
  expect(await addPack("moon")).toEqual({ files: 1 });
  // The project's own entries come first and the new ones follow, so adding a pack keeps the
  // earlier credits.
  expect(await listed(rootPath)).toEqual(["assets/sprites/elf.png", "assets/sprites/moon.png"]);
  expect(await read(rootPath, "THIRD_PARTY_ASSETS.md")).toBe("thanks");
  await put(rootPath, { "assets/sprites/moon.png": "changed" });
  const { files, replaced } = await addPack("moon");
  // The changed picture counts as replaced, not as added.
  expect([files, replaced?.files]).toEqual([0, 1]);
  expect(await read(rootPath, "assets/sprites/moon.png")).toBe("shipped moon");
  // The picture now equals the shipped one, so nothing is copied and no further backup is made.
  expect(await addPack("moon")).toEqual({ files: 0 });

  // Later backups and imports must not delete the only copy of a replaced picture.
  await put(rootPath, { "assets/sprites/moon.png": "changed again" });
  const again = (await addPack("moon")).replaced;
  for (let backups = 0; backups < 6; backups += 1) await service.createBackup(rootPath);
  expect(await read(replaced!.backupPath, "assets/sprites/moon.png")).toBe("changed");
  expect(await read(again!.backupPath, "assets/sprites/moon.png")).toBe("changed again");
  // The 2 stands for the backups of the two replacements above, which are kept in addition to
  // MAX_BACKUPS.
  expect(await readdir(path.dirname(again!.backupPath))).toHaveLength(2 + MAX_BACKUPS + 1);
  await expect(addPack("sun")).rejects.toThrow('No genre pack "sun".');

  await rm(path.join(rootPath, "assets/sprites/moon.png"));
  // The list can't be parsed now. The pack must still be copied, and the damaged text must stay
  // for the author to repair.
  await put(rootPath, { "assets/asset-manifest.json": "[damaged" });
  expect(await addPack("moon")).toEqual({ files: 1 });
  expect(await read(rootPath, "assets/asset-manifest.json")).toBe("[damaged");
});

it("migrates legacy art only where the author left it untouched, after a backup", async () => {
  const { rootPath, bundle } = await service.createSampleProject(folder);
  const [hero, ...others] = bundle.assets;
  // The hero's file passes the hash check. No record of the sample uses elf.png, but a shipped
  // file has the same path, so it must be reported as a conflict and kept.
  await put(rootPath, { [hero!.path]: LEGACY_TEXT, "assets/sprites/elf.png": "my elf" });
  for (const asset of others) await put(rootPath, { [asset.path]: "edited" });

  const items = path.join(rootPath, "data/items.json");
  // A folder in place of a data file makes the save fail after the files were verified and the
  // backup was made.
  await rm(items);
  await mkdir(items);
  await expect(service.migrateLegacyPlaceholderVisuals(bundle, rootPath)).rejects.toThrow("in the way");
  // A failed migration must not replace the picture. Otherwise, the next attempt would skip it as edited by the
  // author.
  expect(await read(rootPath, hero!.path)).toBe(LEGACY_TEXT);
  await rm(items, { recursive: true });

  const result = await service.migrateLegacyPlaceholderVisuals(bundle, rootPath);
  expect(result).toMatchObject({
    report: { migratedPlaceholderAssetIds: [hero!.id] },
    replacedLegacyFiles: 1,
    preservedConflicts: expect.arrayContaining(["assets/sprites/elf.png"]),
  });
  expect(await read(rootPath, "assets/sprites/hero.png")).toBe("shipped hero");
  expect(await read(rootPath, "assets/sprites/elf.png")).toBe("my elf");
  // Later backups don't delete the one from before the migration.
  for (let backups = 0; backups < 6; backups += 1) await service.createBackup(rootPath);
  expect(await read(result.backupPath, hero!.path)).toBe(LEGACY_TEXT);
  // The migration isn't reported as another program's change.
  expect(await service.saveProject(result.bundle, rootPath)).toEqual({});
  expect((await service.openProject(rootPath)).bundle.manifest.gameTitle).toBe("Migrated");
  // The records now carry the title that the stub takes as migrated, so the call ends before it
  // makes a backup.
  await expect(service.migrateLegacyPlaceholderVisuals(result.bundle, rootPath)).rejects.toThrow(
    "No verified legacy visual placeholders were detected.",
  );
});

it("doesn't replace pictures of a genre pack that another author has imported and painted", async () => {
  const { rootPath } = await service.createProject(folder, { ...DEFAULT_PROJECT_OPTIONS, template: "blank" });
  // A second service on the same folder plays the other author. The first service still has the
  // records from before the import, so it doesn't know of the new tileset.
  const other = new ProjectService(service.shipped.templatesRoot, content);
  const { bundle } = await other.openProject(rootPath);
  await other.copyGenrePack("moon", rootPath);
  const tilesets = [...bundle.tilesets, { ...createSmallProject().tilesets[0]!, id: "tileset-moon" }];
  await other.saveProject({ ...bundle, assets: createSmallProject().assets, tilesets }, rootPath);
  await put(rootPath, { "assets/sprites/moon.png": "painted" });

  // The painted file differs from the shipped one, so without this refusal the import would
  // replace it.
  await expect(addPack("moon")).rejects.toThrow("may have imported this pack");
  expect(await read(rootPath, "assets/sprites/moon.png")).toBe("painted");
  await other.end();
});

it("adds a genre pack after another program has rewritten the tilesets without default values", async () => {
  const { rootPath } = await service.createProject(folder, { ...DEFAULT_PROJECT_OPTIONS, template: "blank" });
  const file = "data/tilesets.json";
  // Leaving out a default such as a damage of 0 doesn't change what a tileset means. Unlike the
  // tileset added in the test above, it must not block the import.
  await put(rootPath, { [file]: (await read(rootPath, file)).replaceAll(/"damage":\s*0,/g, "") });
  expect(await addPack("moon")).toEqual({ files: 1 });
});
