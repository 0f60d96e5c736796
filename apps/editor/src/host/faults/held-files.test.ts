import { constants } from "node:fs";
import { mkdir, mkdtemp, open, rm, utimes, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { afterEach, beforeEach, expect, it } from "vitest";
import { withFilesAtHand } from "../handlers/files-at-hand";
import { EditorClaim } from "../project/editor-claim";
import { ProjectService } from "../project/project-service";
import { saveProject } from "../project/save-project";

let rootPath: string;
beforeEach(async () => {
  rootPath = await mkdtemp(path.join(tmpdir(), "halvane-held-"));
});
afterEach(() => rm(rootPath, { recursive: true }));

/** Windows neither opens nor deletes for anybody else what was opened so. */
const READ_ALONE = constants.O_RDONLY | 0x10000000;

/** Elsewhere nobody is kept from replacing what others read. */
const onWindows = it.runIf(process.platform === "win32");

onWindows(
  "saves a map that another program is reading as soon as it lets go, and names one that stays locked",
  async () => {
    const bundle = createSmallProject();
    await saveProject(rootPath, bundle, { backup: false });
    const service = new ProjectService();
    await service.openProject(rootPath);
    const [map] = bundle.maps;
    const renamed = (name: string) => ({ ...bundle, maps: [{ ...map!, name }, ...bundle.maps.slice(1)] });
    const hold = () => open(path.join(rootPath, "maps", `${map!.id}.json`));

    const held = await hold();
    const saving = service.saveProject(renamed("Moor"));
    await wait(1000);
    await held.close();
    await saving;

    const locked = await hold();
    await expect(service.saveProject(renamed("Fen"))).rejects.toThrow(`${map!.id}.json`);
    await locked.close();
    await service.saveProject(renamed("Heath"));
    expect((await new ProjectService().openProject(rootPath)).bundle.maps[0]!.name).toBe("Heath");
  },
);

onWindows("takes in dropped files although a virus scanner still looks at them", async () => {
  const dropped = [{ name: "hero.png", bytes: new Uint8Array(1) }];
  const scanned = await withFilesAtHand(dropped, ([file]) => open(file!, READ_ALONE));
  await scanned.close();
});

onWindows("doesn't take its own ended claim, which somebody reads, for that of another editor", async () => {
  const ended = await EditorClaim.putUp(rootPath);
  const reader = await open(ended.path, READ_ALONE);
  await ended.end();
  const next = await EditorClaim.putUp(rootPath);
  expect([...(await next.othersHeld())]).toEqual([]);
  await reader.close();
  await next.end();
});

onWindows(
  "knows a project's folder again although somebody reads what an earlier editor left in it",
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
    await service.saveProject(bundle);
  },
);
