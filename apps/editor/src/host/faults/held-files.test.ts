import { mkdtemp, open, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { afterEach, beforeEach, expect, it } from "vitest";
import { ProjectService } from "../project/project-service";
import { saveProject } from "../project/save-project";

let rootPath: string;
beforeEach(async () => {
  rootPath = await mkdtemp(path.join(tmpdir(), "halvane-held-"));
});
afterEach(() => rm(rootPath, { recursive: true }));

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
