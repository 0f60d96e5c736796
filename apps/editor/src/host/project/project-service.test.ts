/*
 * Tests `ProjectService` against real folders on the disk: creating, opening, prefetching and
 * saving projects, with their recovery copies, backups and locks. Each test gets a new temporary
 * folder and a new service, and `makeProject` fills subfolders of it with small projects whose ids
 * differ by name. A second `ProjectService` on the same folder plays another editor or a later
 * session, so what it knows must come from the disk. Many checks compare inode numbers or raw file
 * contents, because they are about which files are touched and not only about what a later opening
 * returns.
 */
import { randomUUID } from "node:crypto";
import {
  appendFile,
  cp,
  link,
  mkdir,
  mkdtemp,
  readdir,
  readFile,
  rename,
  rm,
  stat,
  symlink,
  truncate,
  utimes,
  writeFile,
} from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { createStarterTilesets } from "@halvane/shared/content/starter/tilesets/starter-tilesets";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { createSmallProjectFiles } from "@halvane/shared/fixtures/small-project-files";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import { importAssets } from "../assets/import-assets";
import { pathExists } from "../files/path-exists";
import { listRelativeFiles } from "../files/relative-files";
import { recoveryCopyFiles } from "../fixtures/recovery-copy-files";
import { removeFolder } from "../fixtures/remove-folder";
import { PluginService } from "../plugins/plugin-service";
import { withProjectLock } from "./project-lock";
import { ProjectService } from "./project-service";
import { saveProject } from "./save-project";

// With `spy`, the module keeps its real behaviour, so pauses really pass in the tests. The last
// test replaces `wait` for a moment, which also reaches the pauses between the attempts in
// `project-lock.ts`, since that module imports the same function.
vi.mock("node:timers/promises", { spy: true });

let folder: string;
let service: ProjectService;
beforeEach(async () => {
  folder = await mkdtemp(path.join(tmpdir(), "halvane-store-"));
  service = new ProjectService();
});
afterEach(() => removeFolder(folder));

/** Writes the small project to the disk, with its art. */
async function makeProject(
  name: string,
  change: (bundle: ProjectBundle) => void = () => {},
): Promise<string> {
  const rootPath = path.join(folder, name);
  const bundle = createSmallProject();
  // The service tells projects apart by this id, so two projects in one test need different names.
  // Other tests rely on the pattern: the project "linked" has the id project-linked.
  bundle.manifest.id = `project-${name}`;
  bundle.manifest.projectName = name;
  change(bundle);
  for (const [file, bytes] of Object.entries(createSmallProjectFiles())) {
    await mkdir(path.dirname(path.join(rootPath, file)), { recursive: true });
    await writeFile(path.join(rootPath, file), bytes);
  }
  // No backup is made here, so a test that counts backups starts from none.
  await saveProject(rootPath, bundle, { backup: false });
  return rootPath;
}

async function readJsonFile(...parts: string[]) {
  return JSON.parse(await readFile(path.join(...parts), "utf8"));
}

async function editJsonFile(
  filePath: string,
  edit: (value: ReturnType<typeof JSON.parse>) => void,
): Promise<void> {
  const value = await readJsonFile(filePath);
  edit(value);
  // This writes into the existing file, as another program might, without the service knowing. The
  // layout of the JSON changes too, but its values change only where `edit` changes them.
  await writeFile(filePath, JSON.stringify(value));
}

const options = { ...DEFAULT_PROJECT_OPTIONS, template: "blank" as const };

describe("creating", () => {
  // The name "Café  Été!" becomes the folder Cafe-Ete: accents are dropped, the two spaces become
  // one hyphen and the exclamation mark disappears. "Cafe Ete" below leads to the same folder,
  // which is why it is refused there.
  it("creates a project folder that opens again, and can't be used twice", async () => {
    // Like a folder emptied on a Mac, where a hidden file stays, or one that a killed editor has left.
    await mkdir(path.join(folder, "Cafe-Ete/.halvane"), { recursive: true });
    await writeFile(path.join(folder, "Cafe-Ete/.DS_Store"), "");
    const created = await service.createProject(folder, { ...options, projectName: "Café  Été!" });
    expect(created.rootPath).toBe(path.join(folder, "Cafe-Ete"));
    expect(service.currentRootPath).toBe(created.rootPath);
    for (const name of ["saves", "build", "plugins", "assets/fonts"]) {
      expect((await stat(path.join(created.rootPath, name))).isDirectory()).toBe(true);
    }
    const opened = await new ProjectService().openProject(created.rootPath);
    expect({ ...opened.bundle, manifest: null }).toEqual({ ...created.bundle, manifest: null });
    expect(opened.recoveryAvailable).toBe(false);
    // A folder without its index or records still has the author's work.
    for (const lost of ["nothing", "project.halv", "data"]) {
      // With `force`, removing "nothing" does no harm, so the first round tests the intact
      // project. The losses add up: the last round has neither the index nor the data folder, and
      // the folder still counts as not empty.
      await rm(path.join(created.rootPath, lost), { recursive: true, force: true });
      await expect(service.createProject(folder, { ...options, projectName: "Cafe Ete" })).rejects.toThrow(
        'The folder "Cafe-Ete" already exists and is not empty.',
      );
    }
  });

  it("creates separate folders for names that differ only in non-Latin letters", async () => {
    // The first four names have no Latin letters, so they fall back to the same default name and
    // get numbers from the second one on. The two names ending in RPG collide in the same way.
    // "Con" gets a suffix because Windows reserves that name for a device.
    const names = ["Сказка", "勇者", "Жизнь - игра", "𠮷", "冒険 RPG", "東方 RPG", "Con"];
    const folders: string[] = [];
    // The projects are created one after the other, since each number depends on the folders that
    // already exist.
    for (const projectName of names) {
      folders.push(
        path.basename((await service.createProject(folder, { ...options, projectName })).rootPath),
      );
    }
    const unnamed = ["", "-2", "-3", "-4"].map((number) => `Halvane-Project${number}`);
    expect(folders).toEqual([...unnamed, "RPG", "RPG-2", "Con-Project"]);
  });

  it("keeps the open project after a failure", async () => {
    const first = await makeProject("first");
    const { bundle } = await service.openProject(first);
    // A plain file can't hold a project folder, so both ways of creating a project fail.
    const file = path.join(folder, "not-a-folder");
    await writeFile(file, "");
    await expect(service.createProject(file, options)).rejects.toThrow();
    await expect(service.createSampleProject(file)).rejects.toThrow();
    expect(service.currentRootPath).toBe(first);
    // A save is refused if its path isn't that of the open project, so this also shows that the
    // service still has the first project open and usable.
    await service.saveProject(bundle, first);
  });
});

it("writes only files that the author or another program has changed", async () => {
  const rootPath = await makeProject("partly");
  const { bundle } = await service.openProject(rootPath);
  await service.saveProject(bundle, rootPath);
  const [village, cave] = bundle.maps.map((map) => path.join(rootPath, `maps/${map.id}.json`));
  const [villageBefore, caveBefore] = [await stat(village!), await stat(cave!)];
  const renamed = { ...bundle, maps: bundle.maps.with(0, { ...bundle.maps[0]!, name: "Renamed" }) };
  await service.saveProject(renamed, rootPath);
  // A changed file is replaced by a new one, which shows as a new inode number. The cave's
  // unchanged number below means that its file was neither replaced nor removed and created again.
  expect((await stat(village!)).ino).not.toBe(villageBefore.ino);
  expect((await stat(cave!)).ino).toBe(caveBefore.ino);

  // The same bundle is saved once more after both files were damaged behind the service's back.
  // Comparing it only with the last saved bundle would find no difference and leave the damage, so
  // the save has to look at the files too.
  await writeFile(village!, "{}");
  await rm(cave!);
  await service.saveProject(renamed, rootPath);
  expect((await new ProjectService().openProject(rootPath)).bundle.maps).toEqual(renamed.maps);
});

describe("opening", () => {
  it("uses the file paths in the index, and treats record kinds that an old project lacks as empty", async () => {
    const rootPath = await makeProject("old");
    await writeFile(
      path.join(rootPath, "heroes.json"),
      `\ufeff${await readFile(path.join(rootPath, "data/actors.json"), "utf8")}`,
    );
    // The index now points to a copy of the actors that begins with a byte order mark, which
    // `JSON.parse` alone would refuse. The three removed kinds are optional in
    // `ProjectFileIndexSchema`, so the index stays valid.
    await editJsonFile(path.join(rootPath, "project.halv"), ({ files }) => {
      files.actors = "heroes.json";
      for (const kind of ["troops", "locales", "visualThemes"]) delete files[kind];
    });
    // Without the file at the usual path, the actors can only come from heroes.json.
    await rm(path.join(rootPath, "data/actors.json"));
    const { bundle } = await service.openProject(path.join(rootPath, "project.halv"));
    expect(bundle.database.actors).toEqual(createSmallProject().database.actors);
    expect([bundle.database.troops, bundle.locales]).toEqual([[], {}]);
    await service.saveProject(bundle, rootPath);
    // A save doesn't keep paths from the old index. `createIndex` writes the fixed ones from
    // `RECORD_FILES`, so the actors move back to their usual file.
    expect((await readJsonFile(rootPath, "project.halv")).files.actors).toBe("data/actors.json");
  });

  // Each row holds a name for the test, a way to damage a project, and the message that opening it
  // must give. The damage is done to a complete project, so that a row has one cause of failure.
  it.each([
    [
      "a missing index",
      (root: string) => rm(path.join(root, "project.halv")),
      "Could not read project.halv.",
    ],
    [
      "an index without its project",
      async (root: string) => {
        // The index itself stays valid here. The message has to come from noticing that the files
        // it lists are gone.
        for (const folder of ["maps", "data"]) await rm(path.join(root, folder), { recursive: true });
      },
      "Copy the whole project folder, not only project.halv.",
    ],
    [
      "a damaged map",
      (root: string) => writeFile(path.join(root, "maps/map-cave.json"), "{"),
      "Could not read map-cave.json.",
    ],
    [
      "a file outside the project",
      (root: string) =>
        editJsonFile(path.join(root, "project.halv"), (index) => {
          // The schema accepts this path, because it only asks for a string that isn't empty. The
          // refusal must therefore come from a separate check that the path stays inside the
          // project.
          index.files.items = "../other.json";
        }),
      "The requested file is outside the open project.",
    ],
    [
      "a newer format",
      (root: string) =>
        editJsonFile(path.join(root, "data/items.json"), (file) => {
          file.schemaVersion = 2;
        }),
      "items.json was saved by a newer version",
    ],
    [
      "an invalid record",
      (root: string) =>
        editJsonFile(path.join(root, "data/items.json"), (file) => {
          // The message for a record names the way to the field, from the database through the
          // record down to the price, so that an author can find it among many items.
          file.entries[0].price = -5;
        }),
      /database \/ items \/ ".+" \/ price/,
    ],
  ])("rejects %s and keeps the open project", async (_name, damage, message) => {
    const good = await makeProject("good");
    const bad = await makeProject("bad");
    await damage(bad);
    // The good project is opened first, so that there is something to lose: a failed opening must
    // leave the current path as it was.
    await service.openProject(good);
    await expect(service.openProject(bad)).rejects.toThrow(message);
    expect(service.currentRootPath).toBe(good);
  });

  it("makes the rugs of an older project walkable", async () => {
    const [, , interior] = createStarterTilesets();
    const rug = interior!.tiles.findIndex(({ name }) => name === "Rug");
    const solid = { collision: true, collisionKind: "blocked", movementCost: 100 } as const;
    const flat = { collision: false, collisionKind: "passable", movementCost: 1 } as const;
    const rootPath = await makeProject("earlier", (bundle) => {
      // Only the rug is made solid, as in an older project, and the other tiles are made passable.
      // `id` is the tile's position in the list here, the same kind of number as `rug`.
      const tiles = interior!.tiles.map((tile, id) => ({ ...tile, ...(id === rug ? solid : flat) }));
      bundle.tilesets.push({ ...interior!, tiles });
    });
    const { bundle } = await service.openProject(rootPath);
    // Opening must bring back the whole rug tile of the starter tileset, not just switch off its
    // collision.
    expect(bundle.tilesets.find(({ id }) => id === interior!.id)?.tiles[rug]).toEqual(interior!.tiles[rug]);
  });
});

describe("a prefetched project", () => {
  // A file time this old lies well before the prefetch, so a later ordinary write is certain to
  // give the file a different time. Files just written by `makeProject` don't have that property.
  const anHourAgo = new Date(Date.now() - 3_600_000);
  const itemsFile = "data/items.json";
  const renameItem = (rootPath: string, name: string) =>
    editJsonFile(path.join(rootPath, itemsFile), (file) => {
      file.entries[0].name = name;
    });

  it("opens with later changes, and shares all other records", async () => {
    const rootPath = await makeProject("next");
    for (const file of await listRelativeFiles(rootPath)) {
      await utimes(path.join(rootPath, file), anHourAgo, anHourAgo);
    }
    const ahead = await service.readAhead(rootPath);
    // Prefetching reads a project without opening it, so saves and other requests still find no
    // open project.
    expect(service.currentRootPath).toBeUndefined();
    await renameItem(rootPath, "Changed");
    const { bundle } = await service.openProject(rootPath);
    expect(bundle.database.items[0]!.name).toBe("Changed");
    // `toBe` compares identity: the map must be the very object that the prefetch returned, which
    // shows that its file wasn't parsed again. The line below excludes the database from the
    // comparison, because an item in it has changed.
    expect(bundle.maps[0]).toBe(ahead.maps[0]);
    expect({ ...bundle, database: ahead.database }).toEqual(ahead);
  });

  // "Before" and "Behind" have the same length, and the time is put back after the edit. Neither
  // size nor modification time shows the change, so a prefetched record with such a recent time
  // must not be reused on their word.
  it("is read again if a file's time is too coarse to show a change", async () => {
    const rootPath = await makeProject("next");
    await renameItem(rootPath, "Before");
    const { atime, mtime } = await stat(path.join(rootPath, itemsFile));
    // A `Date` holds whole milliseconds, while the disk may store finer times. Setting the rounded
    // time before the prefetch makes it equal to the one set after the edit. Otherwise the two
    // could differ by a fraction, and the test would pass for the wrong reason.
    await utimes(path.join(rootPath, itemsFile), atime, mtime);
    await service.readAhead(rootPath);
    await renameItem(rootPath, "Behind");
    await utimes(path.join(rootPath, itemsFile), atime, mtime);
    const { bundle } = await service.openProject(rootPath);
    expect(bundle.database.items[0]!.name).toBe("Behind");
  });

  it("is read again after another editor's save that a network drive reports late", async () => {
    const rootPath = await makeProject("next");
    await renameItem(rootPath, "Before");
    await utimes(path.join(rootPath, itemsFile), anHourAgo, anHourAgo);
    await service.readAhead(rootPath);
    await renameItem(rootPath, "Behind");
    // Here the time is an hour old and would normally be believed, yet it is the same before and
    // after the edit. This is how a drive looks that still reports the old state of a file.
    await utimes(path.join(rootPath, itemsFile), anHourAgo, anHourAgo);
    await editJsonFile(path.join(rootPath, "project.halv"), ({ manifest }) => {
      // The new time in the manifest is what gives the other editor's save away. Once the index
      // shows a save after the prefetch, file sizes and times no longer count as proof that a
      // record is unchanged.
      manifest.modifiedAt = new Date().toISOString();
    });
    const { bundle } = await service.openProject(rootPath);
    expect(bundle.database.items[0]!.name).toBe("Behind");
  });

  it("is cancelled when another project is opened", async () => {
    const [next, other] = [await makeProject("next"), await makeProject("other")];
    // Neither call is awaited at once, so the second project is opened while the first is still
    // being read.
    const ahead = service.readAhead(next);
    const opened = service.openProject(other);
    await expect(ahead).rejects.toThrow("aborted");
    expect((await opened).bundle.manifest.projectName).toBe("other");
  });

  it("is read again if the prefetch has failed, and reports a lasting failure", async () => {
    const rootPath = await makeProject("next");
    const text = await readFile(path.join(rootPath, itemsFile), "utf8");
    await writeFile(path.join(rootPath, itemsFile), "{");
    await expect(service.readAhead(rootPath)).rejects.toThrow("Could not read items.json.");
    // The failed prefetch must not be the last word: opening reads the files again and fails only
    // because the damage is still there. After the repair below, the same service opens the
    // project, so it hasn't remembered the failure either.
    await expect(service.openProject(rootPath)).rejects.toThrow("Could not read items.json.");
    await writeFile(path.join(rootPath, itemsFile), text);
    expect((await service.openProject(rootPath)).bundle.manifest.projectName).toBe("next");
  });
});

/**
 * Replaces a file with a copy of the same content and times. Only its identity on the disk, the
 * inode number, is different afterwards.
 */
async function copyAnew(file: string): Promise<void> {
  await cp(file, `${file}.copy`, { preserveTimestamps: true });
  await rename(`${file}.copy`, file);
}

// The file may only be removed if it is still the one that belonged to the deleted map. An added
// line break or a new identity means that someone else may have put it there, so it stays.
it.each([
  ["removes", "unchanged", async () => {}],
  ["keeps", "changed", (file: string) => appendFile(file, "\n")],
  ["keeps", "replaced with a copy", copyAnew],
])(
  "%s the file of a deleted map that couldn't be removed at first, if the file is %s",
  async (outcome, _state, change) => {
    const rootPath = await makeProject("deleted");
    const { bundle } = await service.openProject(rootPath);
    const [first, deleted] = bundle.maps;
    const file = path.join(rootPath, "maps", `${deleted!.id}.json`);
    // The hard link keeps the deleted file, so that it can come back with the same identity.
    await link(file, path.join(folder, "kept"));
    await service.saveProject({ ...bundle, maps: [first!] }, rootPath);
    // The save above has removed the file. Linking it back gives the state that a failed removal
    // would have left: the same file at the same path, although the index no longer lists it.
    await link(path.join(folder, "kept"), file);
    await change(file);
    // A new service has no memory of the deletion, so it must learn from the disk that this file
    // was left over.
    const later = new ProjectService();
    await later.saveProject((await later.openProject(rootPath)).bundle, rootPath);
    expect(await pathExists(file)).toBe(outcome === "keeps");
  },
);

describe("a project with symlinks that lead outside", () => {
  let home: string;
  beforeEach(async () => {
    home = path.join(folder, "home");
    // The names in this folder match what the operations below look for. Seen through a link
    // called .halvane, it has recovery and backups folders; as maps, it has a file for the cave;
    // as plugins, it has a folder for the plugin "recovery". An operation that followed the link
    // would find something to overwrite or delete.
    await mkdir(path.join(home, "recovery"), { recursive: true });
    await mkdir(path.join(home, "backups/2024-05-01T10-00-00-000Z"), { recursive: true });
    await writeFile(path.join(home, "recovery/diary.txt"), "private");
    await writeFile(path.join(home, "map-cave.json"), "private");
    await writeFile(path.join(home, "backups/2024-05-01T10-00-00-000Z/diary.txt"), "private");
  });

  // Each row pairs a folder of the project with an operation that writes into or deletes from it.
  // The same folder comes up several times because saving, recovery copies and backups reach it in
  // different ways.
  it.each<[string, (rootPath: string, bundle: ProjectBundle) => Promise<unknown>]>([
    ["maps", (root, bundle) => service.saveProject(bundle, root)],
    [".halvane", (root, bundle) => service.saveProject(bundle, root)],
    [".halvane", (root, bundle) => service.writeRecovery(bundle, root)],
    [".halvane", (root) => service.discardRecovery(root)],
    [".halvane", (root) => service.createBackup(root)],
    [
      "assets",
      (root) => service.change(root, () => importAssets(root, [path.join(root, "tune.wav")], "music")),
    ],
    ["plugins", (root) => service.change(root, () => new PluginService().remove(root, "recovery"))],
  ])("changes nothing behind the symlink %s", async (link, work) => {
    const rootPath = await makeProject("foreign");
    await writeFile(path.join(rootPath, "tune.wav"), "");
    const { bundle } = await service.openProject(rootPath);
    await rm(path.join(rootPath, link), { recursive: true });
    // A relative link starts from the folder that contains it, so this one leads from the project
    // to the home folder beside it.
    await symlink("../home", path.join(rootPath, link));
    const before = (await listRelativeFiles(home)).sort();
    // Success and failure both become a string, so that one check covers them: "done", or the text
    // of the error.
    const done = await work(rootPath, bundle).then(() => "done", String);
    // The editor replaces its own folder, so that the symlink blocks no save.
    expect(done).toContain(
      link === ".halvane" ? "done" : `"${link}" in the project's folder is a link that leads elsewhere`,
    );
    expect((await listRelativeFiles(home)).sort()).toEqual(before);
    expect(await readFile(path.join(home, "map-cave.json"), "utf8")).toBe("private");
  });

  it.each(["data/items.json", "data", "maps/map-village.json", "project.halv"])(
    "reads no records of another project behind the symlink %s, neither when it opens nor when it saves",
    async (link) => {
      const other = await makeProject("other", ({ manifest, maps, database }) => {
        // The other project gets the same id as the linked one. A check that only compares ids
        // would take its files for the project's own, so the link itself must be noticed.
        manifest.id = "project-linked";
        // The word "private" goes into the manifest, a map and the items, so that whichever part
        // the link exposes, copied text can be found by searching for it.
        manifest.developer = maps[0]!.name = "private";
        database.items.push({ ...database.items[0]!, id: "item-private" });
      });
      const rootPath = await makeProject("linked");
      const { bundle } = await service.openProject(rootPath);
      await rm(path.join(rootPath, link), { recursive: true });
      await symlink(path.join(other, link), path.join(rootPath, link));
      await expect(new ProjectService().openProject(rootPath)).rejects.toThrow(
        `"${link}" in the project's folder is a link that leads elsewhere`,
      );
      const changed = structuredClone(bundle);
      // The edits touch the manifest, a map and the items, so that the save has something to write
      // in each part that a link may replace.
      changed.manifest.projectName = changed.maps[0]!.name = changed.database.items[0]!.name = "changed";
      // Whether the save succeeds doesn't matter here, only what it leaves behind. The search
      // below covers the files listed in the project, including those in its .halvane folder,
      // where a backup could have picked up foreign text.
      await service.saveProject(changed, rootPath).catch(() => {});
      for (const file of await listRelativeFiles(rootPath))
        expect(await readFile(path.join(rootPath, file), "utf8")).not.toContain("private");
    },
  );

  it("opens a project whose folder is a symlink, and one with symlinks to its own files", async () => {
    const rootPath = await makeProject("inside");
    // The data folder and the index are moved within the project and replaced by links to their
    // new places. These links lead to the project's own files and must not be refused like those
    // that leave it.
    await rename(path.join(rootPath, "data"), path.join(rootPath, "records"));
    await symlink("records", path.join(rootPath, "data"));
    await rename(path.join(rootPath, "project.halv"), path.join(rootPath, "records/index.halv"));
    await symlink("records/index.halv", path.join(rootPath, "project.halv"));
    // The root may itself be a link, so the check for links that lead outside has to compare real
    // locations. The test has no `expect`: it passes if opening and saving don't throw.
    await symlink(rootPath, path.join(folder, "shortcut"));
    const { bundle } = await service.openProject(path.join(folder, "shortcut"));
    await service.saveProject(bundle, path.join(folder, "shortcut"));
  });

  it("deletes no map behind the symlinks", async () => {
    const rootPath = await makeProject("deleting");
    const { bundle } = await service.openProject(rootPath);
    const maps = await readdir(path.join(rootPath, "maps"));
    await rename(path.join(rootPath, "maps"), path.join(home, "maps"));
    await symlink(path.join(home, "maps"), path.join(rootPath, "maps"));
    // The bundle keeps only its first map, so the save has reason to delete the file of the
    // second. That file now lies behind the link and must survive.
    await service.saveProject({ ...bundle, maps: bundle.maps.slice(0, 1) }, rootPath);
    expect(await readdir(path.join(home, "maps"))).toEqual(maps);
  });

  it("copies no files behind the symlinks into backups", async () => {
    const rootPath = await makeProject("curious");
    const { bundle } = await service.openProject(rootPath);
    await symlink(path.join(home, "map-cave.json"), path.join(rootPath, "data/linked.json"));
    await symlink(home, path.join(rootPath, "assets/linked"));
    const { backupPath } = await service.createBackup(rootPath);
    const files = await listRelativeFiles(backupPath);
    // The pattern finds the links by their own names as well as files copied from behind them,
    // such as diary.txt.
    expect(files.filter((file) => /linked|private|diary/.test(file))).toEqual([]);
    await service.saveProject(bundle, rootPath);
  });

  it("changes no files behind symlinks in an old backup that is reused", async () => {
    const rootPath = await makeProject("used-again");
    const documents = path.join(home, "documents");
    await mkdir(documents);
    // The first name is that of the plugins' record file in `RECORD_FILES`. A backup written
    // through the plugins link would overwrite the document with that name.
    const files = ["installed.json", "last-save.json"].map((name) => path.join(documents, name));
    for (const file of files) await writeFile(file, "private");
    for (let day = 1; day <= 6; day += 1) {
      const backup = path.join(rootPath, `.halvane/backups/2020-01-0${day}T00-00-00-000Z`);
      await mkdir(backup, { recursive: true });
      for (const link of ["plugins", ".halvane", "assets"]) await symlink(documents, path.join(backup, link));
    }
    await service.openProject(rootPath);
    const { backupPath } = await service.createBackup(rootPath);
    // Six backups existed before, and there are still six: the new one has taken the place of an
    // old one. Its assets must be a real folder with the project's picture, not the link that was
    // there.
    expect(await readdir(path.dirname(backupPath))).toHaveLength(6);
    expect(await readdir(path.join(backupPath, "assets/sprites"))).toEqual(["hero.png"]);
    for (const file of files) expect(await readFile(file, "utf8")).toBe("private");
  });
});

it("deletes nothing outside a project with symlinks and an interrupted save", async () => {
  const rootPath = await makeProject("foreign");
  await mkdir(path.join(folder, "home/documents"), { recursive: true });
  await symlink(path.join(folder, "home"), path.join(rootPath, "link"));
  // The journal looks like one left by an interrupted save, and its entry reaches out of the
  // project through the link. Opening the project deals with the journal, which must be gone
  // afterwards while the documents folder remains.
  const journal = path.join(rootPath, ".halvane/saves", `${randomUUID()}.restoring`);
  const entries = [{ path: "link/documents", replaces: false }];
  await writeFile(journal, JSON.stringify({ computer: "", processId: 1, entries }));
  await service.openProject(rootPath);
  expect(await readdir(path.join(folder, "home"))).toEqual(["documents"]);
  await expect(stat(journal)).rejects.toThrow("ENOENT");
});

it("downloads pictures from the cloud only for backups that the author asks for", async () => {
  const rootPath = await makeProject("new-computer");
  const { bundle } = await service.openProject(rootPath);
  // A placeholder of a cloud service, before the download: it has a size, but uses no disk space.
  const picture = path.join(rootPath, "assets/forest.png");
  await writeFile(picture, "");
  // `truncate` also lengthens a file. The new part is a hole that takes no space on common file
  // systems, which gives the look of a placeholder without a cloud service.
  await truncate(picture, 100_000);
  const records = path.join(rootPath, "data/notes.json");
  await writeFile(records, "");
  await truncate(records, 100_000);
  await service.saveProject(bundle, rootPath);
  const backups = path.join(rootPath, ".halvane/backups");
  const [ofSave] = await readdir(backups);
  // The same kind of placeholder is treated differently by place: a save's backup includes it in
  // the data folder, where the records are, but leaves out the picture in the assets.
  expect(await readdir(path.join(backups, ofSave!, "data"))).toContain("notes.json");
  expect(await readdir(path.join(backups, ofSave!, "assets"))).not.toContain("forest.png");
  const { backupPath } = await service.createBackup(rootPath);
  expect(await readdir(path.join(backupPath, "assets"))).toContain("forest.png");
  // The picture is only in the cloud again, and its copy stays.
  await service.saveProject(bundle, rootPath);
  // The names begin with the date and time, largest unit first, so sorting them as text puts them
  // in order of time.
  const [latest] = (await readdir(backups)).sort().reverse();
  expect(await readdir(path.join(backups, latest!, "assets"))).toContain("forest.png");
});

it("rejects symlinks to devices immediately, and saves one project while another one doesn't respond", async () => {
  const [open, strange, busy] = [
    await makeProject("open"),
    await makeProject("strange"),
    await makeProject("busy"),
  ];
  const { bundle } = await service.openProject(open);
  const items = path.join(strange, "data/items.json");
  // Reading either device would wait or go on without end. The link must be refused before
  // anything is read from it, or the test would hang instead of failing with the message.
  for (const neverEnding of ["/dev/ptmx", "/dev/zero"]) {
    await rm(items);
    await symlink(neverEnding, items);
    await expect(service.openProject(strange)).rejects.toThrow("is a link that leads elsewhere");
  }

  // `answer` is replaced by the function that resolves the promise. The other editor's work, and
  // with it the lock on the busy project, ends when it is called.
  let answer = () => {};
  const answered = new Promise<void>((resolve) => {
    answer = resolve;
  });
  const otherEditor = withProjectLock(busy, () => answered);
  const opening = service.openProject(busy);
  // The opening before it is still pending. If the service put its work for different projects
  // into one queue, this save would wait behind an opening that may take up to `LONGEST_WAIT_MS`
  // to give up on the lock.
  await service.saveProject(bundle, open);
  answer();
  await otherEditor;
  expect((await opening).rootPath).toBe(busy);
});

it("opens a project without the lock during another editor's long save, and doesn't disturb the save", async () => {
  const rootPath = await makeProject("busy");
  const journal = path.join(rootPath, ".halvane/saves", `${randomUUID()}.writing`);
  await writeFile(journal, JSON.stringify({ entries: [{ path: "data/items.json", replaces: true }] }));
  let now = performance.now();
  // Each look at the clock moves it on by 10 seconds, so the 30 seconds in `lockProject` pass
  // without waiting. If nothing else reads the clock, the checks come 10, 20, 30 and 40 seconds
  // after the start, and the fourth is the first one past the limit.
  const clock = vi.spyOn(performance, "now").mockImplementation(() => (now += 10_000));
  const { bundle } = await withProjectLock(rootPath, () => service.openProject(rootPath));
  clock.mockRestore();
  expect(bundle.manifest.projectName).toBe("busy");
  // `stat` throws if the file is missing. The journal belongs to a save that seems to be under
  // way, so an opening without the lock must leave it alone. The next opening gets the lock and
  // clears it up.
  await stat(journal);
  await service.openProject(rootPath);
  await expect(stat(journal)).rejects.toThrow("ENOENT");
});

it("opens a project whose interrupted save left a damaged journal", async () => {
  const rootPath = await makeProject("damaged");
  await writeFile(path.join(rootPath, ".halvane/saves", `${randomUUID()}.replacing`), "");
  // The warning is expected, so it is kept out of the test's output and only counted.
  const warn = vi.spyOn(console, "warn").mockImplementation(() => {});
  await service.openProject(rootPath);
  expect(warn).toHaveBeenCalled();
  // The folder holds the lock files as well as the journals, so an empty one means that the
  // damaged journal is gone and the lock has been released.
  expect(await readdir(path.join(rootPath, ".halvane/saves"))).toEqual([]);
});

describe("saving", () => {
  it("never writes into another project's folder", async () => {
    const [first, second] = [await makeProject("first"), await makeProject("second")];
    const { bundle } = await service.openProject(first);
    await service.openProject(second);
    const refusal = "Another project is open now";
    // Two mistakes are covered: the first project's bundle with the second one's path, and a
    // matching pair of bundle and path that is no longer open.
    await expect(service.saveProject(bundle, second)).rejects.toThrow(refusal);
    await expect(service.saveProject(bundle, first)).rejects.toThrow(refusal);
    await expect(service.writeRecovery(bundle, second)).rejects.toThrow(refusal);
    await expect(service.restoreRecovery(first)).rejects.toThrow(refusal);
    const reopened = await service.openProject(second);
    expect(reopened.bundle.manifest.projectName).toBe("second");
    // The refused call of `writeRecovery` must not have left a copy, which would now be offered
    // for the wrong project.
    expect(reopened.recoveryAvailable).toBe(false);
  });

  it("keeps, saves or discards the unsaved changes of the previous project", async () => {
    const [first, second] = [await makeProject("first"), await makeProject("second")];
    const { bundle } = await service.openProject(first);
    await service.openProject(second);
    // Although the second project is open, recovery copies and painted sheets may still be written
    // for the one before it, because they can arrive after the switch. Saving and restoring are
    // refused in that state, as the test above shows.
    await service.writeRecovery(bundle, first);
    const [copy] = await recoveryCopyFiles(first);
    expect(await readJsonFile(copy!)).toMatchObject({ manifest: bundle.manifest, maps: bundle.maps });
    await service.discardRecovery(first);
    expect(await recoveryCopyFiles(first)).toEqual([]);
    await service.savePaintedSheet("hero.png", first, (root) =>
      writeFile(path.join(root, "hero.png"), "hero"),
    );
    expect(await readFile(path.join(first, "hero.png"), "utf8")).toBe("hero");
  });

  it("continues in its own folder if another project is opened during the save", async () => {
    const [first, second] = [await makeProject("first"), await makeProject("second")];
    const { bundle } = await service.openProject(first);
    const edited = { ...bundle, manifest: { ...bundle.manifest, gameVersion: "2.0.0" } };
    // The save starts first and isn't finished when the open project changes. It must hold on to
    // the folder it started with: the new version number belongs in the first project, and the
    // second keeps its 1.0.0.
    await Promise.all([service.saveProject(edited, first), service.openProject(second)]);
    expect((await readJsonFile(first, "project.halv")).manifest.gameVersion).toBe("2.0.0");
    expect((await readJsonFile(second, "project.halv")).manifest.gameVersion).toBe("1.0.0");
  });

  it("rejects a folder that was moved away or replaced by another project", async () => {
    const rootPath = await makeProject("moved");
    const { bundle } = await service.openProject(rootPath);
    const elsewhere = `${rootPath}-elsewhere`;
    await mkdir(elsewhere);
    await rename(rootPath, path.join(elsewhere, "moved"));
    await expect(service.saveProject(bundle, rootPath)).rejects.toThrow("move it back");
    await expect(service.writeRecovery(bundle, rootPath)).rejects.toThrow("no longer at");
    // The refused calls must not have created the folder again at the old path, where it would
    // look like the project.
    await expect(stat(rootPath)).rejects.toThrow("ENOENT");
    // An empty folder contains no other project, so the save accepts it and writes the whole
    // project there, even the files that haven't changed since the last save.
    await mkdir(rootPath);
    await service.saveProject(bundle, rootPath);
    expect((await new ProjectService().openProject(rootPath)).bundle.maps).toEqual(bundle.maps);

    await rm(rootPath, { recursive: true });
    await rename(await makeProject("other"), rootPath);
    await expect(service.saveProject(bundle, rootPath)).rejects.toThrow("Another project is at");
    expect((await readJsonFile(rootPath, "project.halv")).manifest.projectName).toBe("other");
  });

  it("names the invalid record and field, and writes nothing", async () => {
    const rootPath = await makeProject("strict");
    // The test damages the bundle, so it works on a copy and not on objects that the service may
    // still hold and compare with.
    const bundle = structuredClone((await service.openProject(rootPath)).bundle);
    const before = await readJsonFile(rootPath, "project.halv");
    const [map] = bundle.maps;
    // An event's position must be a whole number.
    map!.events[0]!.x = 2.5;
    await expect(service.saveProject(bundle, rootPath)).rejects.toThrow(
      `maps / "${map!.name}" / events / "${map!.events[0]!.name}" / x`,
    );
    expect(await readJsonFile(rootPath, "project.halv")).toEqual(before);
    // Validation comes before the first step that writes, so not even the folder for backups
    // exists.
    await expect(readdir(path.join(rootPath, ".halvane/backups"))).rejects.toThrow("ENOENT");
  });

  it("writes separate files for maps with equal ids, or ids that differ only in case", async () => {
    // The last id is just the name that simple numbering would give to the second map. `mapFiles`
    // has to step around it, or two maps would end up in one file.
    const ids = ["map-cave", "map-cave", "Map-Cave", "map-cave-2"];
    const rootPath = await makeProject("twins", (bundle) => {
      const [map] = bundle.maps;
      bundle.maps = ids.map((id, index) => ({ ...map!, id, name: `Map ${index}` }));
    });
    const { files } = await readJsonFile(rootPath, "project.halv");
    expect(new Set(files.maps.map((file: string) => file.toLowerCase())).size).toBe(ids.length);
    const { bundle } = await service.openProject(rootPath);
    // The order of the names shows that each file has its own map's content, and that the index
    // keeps the order of the maps although their ids repeat.
    expect(bundle.maps.map((map) => map.name)).toEqual(["Map 0", "Map 1", "Map 2", "Map 3"]);
  });
});

describe("the recovery copy", () => {
  it("is offered to the next editor, keeps invalid records, and is removed by a save", async () => {
    const rootPath = await makeProject("crash");
    const { bundle: valid } = await service.openProject(rootPath);
    const bundle = structuredClone(valid);
    bundle.maps[0]!.name = "";
    await service.writeRecovery(bundle, rootPath);
    await service.end();

    const reopened = new ProjectService();
    expect((await reopened.openProject(rootPath)).recoveryAvailable).toBe(true);
    expect(await reopened.restoreRecovery(rootPath)).toEqual(bundle);
    // Restoring doesn't use up the copy. It stays until a save or `discardRecovery` removes it, so
    // an editor that fails right after restoring loses nothing.
    expect(await reopened.restoreRecovery(rootPath)).toEqual(bundle);
    await reopened.saveProject(valid, rootPath);
    expect((await reopened.openProject(rootPath)).recoveryAvailable).toBe(false);
    await expect(reopened.restoreRecovery(rootPath)).rejects.toThrow("Could not read project-bundle.json.");
  });

  it("isn't written again for an unchanged project, unless it is missing", async () => {
    const rootPath = await makeProject("asked-twice");
    const { bundle } = await service.openProject(rootPath);
    await service.writeRecovery(bundle, rootPath);
    const [copy] = await recoveryCopyFiles(rootPath);
    const { ino } = await stat(copy!);
    // The same bundle object is passed again, and the unchanged inode number shows that the file
    // wasn't replaced. Once the copy has been removed, the same call must write it, so the service
    // can't go by its memory alone.
    await service.writeRecovery(bundle, rootPath);
    expect((await stat(copy!)).ino).toBe(ino);
    await rm(copy!);
    await service.writeRecovery(bundle, rootPath);
    expect(await service.restoreRecovery(rootPath)).toEqual(bundle);
  });

  it("of an earlier version is only offered if it is newer than the last save", async () => {
    const rootPath = await makeProject("earlier");
    const copy = path.join(rootPath, ".halvane/recovery/project-bundle.json");
    await mkdir(path.dirname(copy), { recursive: true });
    const { bundle } = await service.openProject(rootPath);
    // The copy is written by hand after the opening, at the fixed path that earlier versions used.
    // It holds a plain bundle, without anything that the present version may add.
    await writeFile(copy, JSON.stringify(bundle));
    const time = new Date();
    await utimes(path.join(rootPath, "project.halv"), time, time);
    await utimes(copy, time, time);
    // With equal times, the copy counts as no newer than the save and isn't offered. Two seconds
    // later it is.
    expect((await service.openProject(rootPath)).recoveryAvailable).toBe(false);
    await utimes(copy, time, new Date(time.getTime() + 2000));
    expect((await service.openProject(rootPath)).recoveryAvailable).toBe(true);
    expect(await service.restoreRecovery(rootPath)).toEqual(bundle);
    await service.discardRecovery(rootPath);
    expect(await recoveryCopyFiles(rootPath)).toEqual([]);
  });

  it("rejects anything but a project", async () => {
    const rootPath = await makeProject("open");
    await service.openProject(rootPath);
    // The id matches the open project, so the refusal must come from the missing rest of the
    // project and not from a wrong id.
    await expect(service.writeRecovery({ manifest: { id: "project-open" } }, rootPath)).rejects.toThrow();
    await expect(service.restoreRecovery(rootPath)).rejects.toThrow("Could not read project-bundle.json.");
  });
});

describe("backups", () => {
  it("are limited in number, can be opened as projects, and never replace the author's own folders", async () => {
    const rootPath = await makeProject("backups");
    const backups = path.join(rootPath, ".halvane/backups");
    const { bundle } = await service.openProject(rootPath);
    for (let count = 0; count < 2; count += 1) await service.saveProject(bundle, rootPath);
    // The first save backs up the state that was opened, the second the state after the first
    // save. Only the former is protected, as the checks below show: it outlives six more saves,
    // and the other one doesn't.
    const [asOpened, oldest] = (await readdir(backups)).sort();
    for (let count = 0; count < 6; count += 1) await service.saveProject(bundle, rootPath);
    const own = await readdir(backups);
    expect(own).toHaveLength(1 + 5 + 1);
    expect(own).toContain(asOpened);
    expect(own).not.toContain(oldest);

    // The editor didn't create these folders. Only those named like a backup may be replaced.
    const foreign = ["1 before the rewrite", "a", "b", "c", "d", "e"];
    // These folders are named like backups from the far future, so they sort after the real ones.
    // They must not push out the real backups by looking newer.
    const dated = [1, 2, 3, 4, 5].map((day) => `9999-01-0${day}T00-00-00-000Z`);
    for (const name of [...foreign, ...dated]) await mkdir(path.join(backups, name));
    const { backupPath } = await service.createBackup(rootPath);
    // Of the seven backups so far, the opened state stays and the oldest of the other six makes
    // room. With the six foreign names and the new backup, 6 + 1 + 5 + 1 = 13 folders remain, and
    // all five dated ones are gone.
    const [, ...kept] = own.filter((name) => name !== asOpened).sort();
    expect((await readdir(backups)).sort()).toEqual(
      [...foreign, asOpened, ...kept, path.basename(backupPath)].sort(),
    );
    const restored = await new ProjectService().openProject(backupPath);
    expect(restored.bundle.maps).toEqual(bundle.maps);
    expect(await readdir(path.join(backupPath, "assets/sprites"))).toEqual(["hero.png"]);
  });

  it("keep the state at each of the last five openings, however often the project is saved", async () => {
    const rootPath = await makeProject("child");
    const backups = path.join(rootPath, ".halvane/backups");
    for (let day = 1; day <= 7; day += 1) {
      const editor = new ProjectService();
      const { bundle } = await editor.openProject(rootPath);
      for (let minute = 1; minute <= 6; minute += 1) {
        // The version number records when a state was saved, so that each backup can be matched to
        // its day and minute.
        const manifest = { ...bundle.manifest, gameVersion: `day ${day}, minute ${minute}` };
        await editor.saveProject({ ...bundle, manifest }, rootPath);
      }
      await editor.end();
    }
    const versions = (await readdir(backups)).map(
      async (name) => (await readJsonFile(backups, name, "project.halv")).manifest.gameVersion,
    );
    // A backup holds the state before a save. The last five openings are those of days 3 to 7, and
    // each found the evening of the day before, hence days 2 to 6. On day 7, the second to sixth
    // saves add minutes 1 to 5; minute 6 is in the project itself.
    const evenings = [2, 3, 4, 5, 6].map((day) => `day ${day}, minute 6`);
    const lastMinutes = [1, 2, 3, 4, 5].map((minute) => `day 7, minute ${minute}`);
    expect(await Promise.all(versions)).toEqual(expect.arrayContaining([...evenings, ...lastMinutes]));
    expect(versions).toHaveLength(5 + 5 + 1);
  });

  it("keep each author's version of a map, however often one of them saves", async () => {
    const rootPath = await makeProject("class");
    const names = ["Ada", "Ben", "Cem", "Dora"];
    const save = async (author: ProjectService, { manifest, maps, ...rest }: ProjectBundle, name: string) =>
      author.saveProject({ ...rest, manifest, maps: maps.with(0, { ...maps[0]!, name }) }, rootPath);
    const authors = await Promise.all(
      names.map(async (name) => {
        const author = new ProjectService();
        return { name, author, bundle: (await author.openProject(rootPath)).bundle };
      }),
    );
    for (const { author, bundle } of authors) await save(author, bundle, "Begun");
    // Each author saves over the one before. Ben's save backs up Ada's version, Cem's backs up
    // Ben's and Dora's backs up Cem's. Her six further saves would push these out if only the
    // latest backups counted.
    for (const { name, author, bundle } of authors) await save(author, bundle, name);
    const { author, bundle } = authors.at(-1)!;
    for (let minute = 1; minute <= 6; minute += 1) await save(author, bundle, `Dora, minute ${minute}`);
    for (const { author } of authors) await author.end();

    const backups = path.join(rootPath, ".halvane/backups");
    const file = `maps/${bundle.maps[0]!.id}.json`;
    const kept = (await readdir(backups)).map(async (name) => (await readJsonFile(backups, name, file)).name);
    expect(await Promise.all(kept)).toEqual(expect.arrayContaining(["Ada", "Ben", "Cem"]));
  });

  it("made manually are only replaced by newer manual ones", async () => {
    const rootPath = await makeProject("by-hand");
    const { bundle } = await service.openProject(rootPath);
    const { backupPath } = await service.createBackup(rootPath);
    const backups = path.dirname(backupPath);
    for (let count = 0; count < 6; count += 1) await service.saveProject(bundle, rootPath);
    // One manual backup, the opened state, and five from the later saves: six saves have not used
    // up the manual one.
    expect(await readdir(backups)).toHaveLength(1 + 1 + 5);
    const reader = new ProjectService();
    // Opening a backup only to look at it must not protect it for good. It is still replaced at
    // the end of this test, unlike the one in which a recovery copy is written further down.
    expect((await reader.openProject(backupPath)).bundle.maps).toEqual(bundle.maps);
    await reader.end();
    for (let count = 0; count < 6; count += 1) await service.createBackup(rootPath);
    expect(await readdir(backups)).toHaveLength(5 + 1 + 5 + 1);
    // Seven backups were made by hand and five remain, so the first is among those replaced. The
    // six saves' backups are still there, because the two kinds are counted separately.
    expect(await readdir(backups)).not.toContain(path.basename(backupPath));
  });

  it("keep a deleted map, however often the project is saved afterwards", async () => {
    const rootPath = await makeProject("late");
    const { bundle } = await service.openProject(rootPath);
    const summer = { ...bundle.maps[0]!, id: "map-summer", name: "Summer" };
    await service.saveProject({ ...bundle, maps: [...bundle.maps, summer] }, rootPath);
    // The first of these saves deletes the summer map, so its backup is the last one to contain
    // it. Seven newer backups follow, more than the five that are kept as the latest, so this one
    // has to be kept for the sake of the map.
    for (let minute = 1; minute <= 8; minute += 1) await service.saveProject(bundle, rootPath);
    const backups = path.join(rootPath, ".halvane/backups");
    const maps = (await readdir(backups)).map((name) => readdir(path.join(backups, name, "maps")));
    expect((await Promise.all(maps)).flat()).toContain("map-summer.json");
  });

  it("stay if someone has opened and changed them", async () => {
    const rootPath = await makeProject("damaged");
    const { bundle } = await service.openProject(rootPath);
    const { backupPath } = await service.createBackup(rootPath);
    const reopened = new ProjectService();
    await reopened.openProject(backupPath);
    // The recovery copy goes into the backup's own folder and may be the only place with that
    // work. Six newer manual backups would otherwise replace this one.
    await reopened.writeRecovery(bundle, backupPath);
    await reopened.end();
    for (let count = 0; count < 6; count += 1) await service.createBackup(rootPath);
    expect((await new ProjectService().openProject(backupPath)).recoveryAvailable).toBe(true);
  });
});

describe("backups of a project that others work on", () => {
  const contentsOf = async (folderPath: string) => {
    const files = (await listRelativeFiles(folderPath)).sort();
    return Promise.all(
      files.map(async (file) => [file, await readFile(path.join(folderPath, file), "utf8")]),
    );
  };

  it("share no file with the project, so that programs that write in place don't change them", async () => {
    const rootPath = await makeProject("painted");
    await symlink("hero.png", path.join(rootPath, "assets/sprites/linked.png"));
    const { bundle } = await service.openProject(rootPath);
    await service.saveProject(bundle, rootPath);
    const { backupPath } = await service.createBackup(rootPath);
    const backups = path.dirname(backupPath);
    const before = await contentsOf(backups);
    expect(before.map(([file]) => file)).toContain(
      path.join(path.basename(backupPath), "assets/sprites/linked.png"),
    );

    const files = (await listRelativeFiles(rootPath)).filter((file) => !file.startsWith(".halvane"));
    for (const file of files) {
      // The flag r+ writes into the existing file instead of creating a new one. If a backup
      // shared the file through a hard link, its content would change as well, and the comparison
      // below would find it.
      await writeFile(path.join(rootPath, file), "painted over", { flag: "r+" });
    }
    expect(await contentsOf(backups)).toEqual(before);
  });

  it("share unchanged files with each other, and include changes that don't affect a file's size or time", async () => {
    const rootPath = await makeProject("mostly-the-same");
    const picture = (name: string, root = rootPath) => path.join(root, "assets/sprites", name);
    for (const name of ["same.png", "touched.png", "copied.png"]) await writeFile(picture(name), "first");
    await service.openProject(rootPath);
    const { backupPath: earlier } = await service.createBackup(rootPath);
    const { atime, mtime } = await stat(picture("touched.png"));
    // The new text is as long as the old one, and the time is put back, so size and time suggest
    // that nothing has changed. The next backup has to notice the difference in the content.
    await writeFile(picture("touched.png"), "other", { flag: "r+" });
    await utimes(picture("touched.png"), atime, mtime);
    // This damages the copy in the earlier backup, not the file in the project. The next backup
    // must not share the damaged copy, though the project's file hasn't changed since.
    await writeFile(picture("copied.png", earlier), "wrong", { flag: "r+" });

    const { backupPath } = await service.createBackup(rootPath);
    const read = (name: string, root: string) => readFile(picture(name, root), "utf8");
    expect(await read("touched.png", earlier)).toBe("first");
    expect(await read("touched.png", backupPath)).toBe("other");
    expect(await read("copied.png", backupPath)).toBe("first");
    const [one, other] = [
      await stat(picture("same.png", earlier)),
      await stat(picture("same.png", backupPath)),
    ];
    // Equal inode numbers mean one file with two names, so an unchanged picture takes its space on
    // the disk only once for both backups.
    expect(one.ino).toBe(other.ino);
  });

  it("keep another editor's version, however often this one saves", async () => {
    const rootPath = await makeProject("two-editors");
    const other = new ProjectService();
    const { bundle } = await service.openProject(rootPath);
    await other.openProject(rootPath);
    const withVersion = (gameVersion: string) => ({
      ...bundle,
      manifest: { ...bundle.manifest, gameVersion },
    });
    await other.saveProject(withVersion("an hour of work"), rootPath);
    for (let count = 0; count < 7; count += 1) await service.saveProject(withVersion("mine"), rootPath);
    const backups = path.join(rootPath, ".halvane/backups");
    const names = await readdir(backups);
    const versions = names.map(
      async (name) => (await readJsonFile(backups, name, "project.halv")).manifest.gameVersion,
    );
    // Eight saves make eight backups, each with the state before its save. The other editor's save
    // keeps 1.0.0, this editor's first save keeps the hour of work, and its remaining six keep
    // "mine".
    expect((await Promise.all(versions)).sort()).toEqual([
      "1.0.0",
      "an hour of work",
      ...Array(5 + 1).fill("mine"),
    ]);
  });
});

it("reports and keeps the backup with another program's changes to the same records", async () => {
  const rootPath = await makeProject("by-hand");
  const { bundle } = await service.openProject(rootPath);
  // An empty result means that the save has replaced nobody else's changes.
  expect(await service.saveProject(bundle, rootPath)).toEqual({});
  await editJsonFile(path.join(rootPath, "data/items.json"), (file) => {
    file.entries[0].name = "By hand";
  });
  const [item, ...items] = bundle.database.items;
  const changed = {
    ...bundle,
    database: { ...bundle.database, items: [{ ...item!, name: "Mine" }, ...items] },
  };
  // A closing window can't show the report.
  await expect(service.saveProject(changed, rootPath, false, true)).rejects.toThrow("same parts");
  // The same save without the last argument goes through: the author's version wins, and the
  // report names the record, its file and the backup that has the other version.
  const { replaced } = await service.saveProject(changed, rootPath);
  expect(replaced).toContain('"By hand" in data/items.json');
  // Takes the backup's path out of the message. It is the run of characters without spaces that
  // ends in the Z of the time and is followed by a space.
  const [backup] = /\S+Z(?= )/.exec(replaced!)!;
  // The foreign change is reported once. The later saves find only their own version and report
  // nothing, and they must not push the backup out either.
  for (let count = 0; count < 6; count += 1) expect(await service.saveProject(changed, rootPath)).toEqual({});
  expect((await readJsonFile(backup, "data/items.json")).entries[0].name).toBe("By hand");
});

it("rejects requests while no project is open", async () => {
  const message = "No project is open.";
  await expect(service.saveProject(createSmallProject(), folder)).rejects.toThrow(message);
  await expect(service.writeRecovery(createSmallProject(), folder)).rejects.toThrow(message);
  await expect(service.createBackup(folder)).rejects.toThrow(message);
  // Even work that does nothing is refused, so the check comes before the work and not from
  // something the work needs.
  await expect(service.change(folder, async () => {})).rejects.toThrow(message);
});

it("doesn't wait long for the save of a closing window, because the recovery copy has its changes", async () => {
  const rootPath = await makeProject("slow");
  const { bundle } = await service.openProject(rootPath);
  await service.writeRecovery(bundle, rootPath);
  const { saved } = await withProjectLock(rootPath, async () => {
    // The save isn't awaited, because it can't finish while this block holds the project's lock.
    const blocked = service.saveProject(bundle, rootPath, false, true);
    // The pauses now end at once, so any waiting that `end` does with them takes hardly any time
    // in the test.
    vi.mocked(wait).mockResolvedValue(undefined);
    await service.end();
    vi.mocked(wait).mockReset();
    // `end` has returned although the save is still blocked. Until that save gets through, the
    // recovery copy is the only place on the disk with the changes, so it must still exist.
    expect(await recoveryCopyFiles(rootPath)).toHaveLength(1);
    // The promise is wrapped in an object because an async function waits for a promise that it
    // returns. The lock would then be held until the save ended, while the save waits for the
    // lock.
    return { saved: blocked };
  });
  await saved;
  // The page may still send a copy while it closes.
  await service.writeRecovery(bundle, rootPath);
  expect(await recoveryCopyFiles(rootPath)).toHaveLength(0);
  // If it stays open after all, later edits need a copy.
  await service.writeRecovery({ ...bundle }, rootPath);
  expect(await recoveryCopyFiles(rootPath)).toHaveLength(1);
});
