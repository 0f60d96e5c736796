import { constants } from "node:fs";
import { mkdir, mkdtemp, open, rm, utimes, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { afterEach, beforeEach, expect, it } from "vitest";
import { pathExists } from "../files/path-exists";
import { explainSystemError } from "../files/system-error";
import { withFilesAtHand } from "../handlers/files-at-hand";
import { EditorLock } from "../project/editor-lock";
import { ProjectService } from "../project/project-service";
import { saveProject } from "../project/save-project";

let rootPath: string;
beforeEach(async () => {
  rootPath = await mkdtemp(path.join(tmpdir(), "halvane-held-"));
});
afterEach(() => rm(rootPath, { recursive: true }));

/** Windows flags that lock a file: no other program can open or delete it. */
const READ_ALONE = constants.O_RDONLY | 0x10000000;

/** On other systems, files can be replaced while others read them. */
const onWindows = it.runIf(process.platform === "win32");

onWindows.each([
  ["reads", constants.O_RDONLY],
  ["locks", READ_ALONE],
])(
  "saves a file that another program %s as soon as it is released, and names files that stay locked",
  async (_how, flags) => {
    const bundle = createSmallProject();
    await saveProject(rootPath, bundle, { backup: false });
    const service = new ProjectService();
    await service.openProject(rootPath);
    const [map] = bundle.maps;
    const renamed = (name: string) => ({ ...bundle, maps: [{ ...map!, name }, ...bundle.maps.slice(1)] });
    const savedName = async () => (await new ProjectService().openProject(rootPath)).bundle.maps[0]!.name;
    const mapFile = path.join(rootPath, "maps", `${map!.id}.json`);
    const picture = path.join(rootPath, "assets/hero.png");
    await mkdir(path.dirname(picture));
    await writeFile(picture, "hero");
    // Creates the first backup, with which later ones are compared.
    await service.saveProject(renamed("Marsh"), rootPath);

    const held = await Promise.all([mapFile, picture].map((file) => open(file, flags)));
    const saving = service.saveProject(renamed("Moor"), rootPath);
    await wait(1000);
    for (const file of held) await file.close();
    await saving;
    expect(await savedName()).toBe("Moor");

    const locked = await open(mapFile, flags);
    const refused = String(await service.saveProject(renamed("Fen"), rootPath).catch(explainSystemError));
    expect(refused).toContain(mapFile);
    expect(refused).toContain("in use by another program");
    await locked.close();
    expect(await savedName()).toBe("Moor");
    await service.saveProject(renamed("Heath"), rootPath);
    expect(await savedName()).toBe("Heath");
  },
);

onWindows("removes the file of a deleted map as soon as another program releases it", async () => {
  const bundle = createSmallProject();
  await saveProject(rootPath, bundle, { backup: false });
  const service = new ProjectService();
  await service.openProject(rootPath);
  const [first, deleted] = bundle.maps;
  const file = path.join(rootPath, "maps", `${deleted!.id}.json`);
  const reader = await open(file, READ_ALONE);
  const saving = service.saveProject({ ...bundle, maps: [first!] }, rootPath);
  await wait(1000);
  await reader.close();
  await saving;
  expect(await pathExists(file)).toBe(false);
});

onWindows("imports dropped files while a virus scanner has locked them", async () => {
  const dropped = [{ name: "hero.png", bytes: new Uint8Array(1) }];
  const scanned = await withFilesAtHand(dropped, ([file]) => open(file!, READ_ALONE));
  await scanned.close();
});

onWindows(
  "doesn't mistake its own released lock for another editor's while a program reads the file",
  async () => {
    const ended = await EditorLock.acquire(rootPath);
    const reader = await open(ended.path, READ_ALONE);
    await ended.release();
    const next = await EditorLock.acquire(rootPath);
    expect([...(await next.findOthers())]).toEqual([]);
    await reader.close();
    await next.release();
  },
);

onWindows.each(["saves", "open"])("saves if a file has replaced the folder .halvane/%s", async (name) => {
  const bundle = createSmallProject();
  await saveProject(rootPath, bundle, { backup: false });
  const place = path.join(rootPath, ".halvane", name);
  await rm(place, { recursive: true, force: true });
  await writeFile(place, "");
  const service = new ProjectService();
  await service.openProject(rootPath);
  await service.saveProject(bundle, rootPath);
});

onWindows(
  "recognizes a project's folder while another program reads an earlier editor's mark file",
  async () => {
    const bundle = createSmallProject();
    await saveProject(rootPath, bundle, { backup: false });
    const left = path.join(rootPath, ".halvane/open/earlier");
    await mkdir(path.dirname(left), { recursive: true });
    await writeFile(left, "");
    await utimes(left, 0, 0);
    const reader = await open(left, READ_ALONE);
    const service = new ProjectService();
    await service.openProject(rootPath);
    await reader.close();
    await service.saveProject(bundle, rootPath);
  },
);
