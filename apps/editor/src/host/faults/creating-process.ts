import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { shareKeyBeside } from "../fixtures/key-beside";
import { ProjectService } from "../project/project-service";
import { SHIPPED_CONTENT, type ShippedContent } from "../shipped/shipped-files";

/** Returns a sample game with many pictures, so that the test can kill the process while it copies them. */
function createSample(): ProjectBundle {
  const bundle = createSmallProject();
  const [hero] = bundle.assets;
  for (let number = 0; number < 60; number += 1) {
    bundle.assets.push({ ...hero!, id: `asset-${number}`, path: `assets/sprites/${number}.png` });
  }
  return bundle;
}

export const CONTENT: ShippedContent = { ...SHIPPED_CONTENT, createSample };

/** Creates the sample game when the test sends a message, and then waits to be killed. */
const [parentFolder, templates] = process.argv.slice(2);
if (process.send && parentFolder !== undefined) {
  await shareKeyBeside(parentFolder);
  const service = new ProjectService(templates, CONTENT);
  process.on("message", async () => {
    await service.createSampleProject(parentFolder);
    process.send?.("created");
  });
  process.send("ready");
}
