import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { shareKeyBeside } from "../fixtures/key-beside";
import { ProjectService } from "../project/project-service";

/**
 * Returns the small project with the number as its version and as the name of many records. These are in several
 * files, so a test can detect a mix of two saves.
 */
export function numberedProject(number: number): ProjectBundle {
  const bundle = createSmallProject();
  const name = String(number);
  bundle.manifest.gameVersion = name;
  for (const record of [...bundle.maps, ...bundle.database.items, ...bundle.tilesets, ...bundle.assets]) {
    record.name = name;
  }
  // Every second save has one more map, so that files are also added and removed.
  if (number % 2 === 1) bundle.maps.push({ ...bundle.maps[0]!, id: `map-extra-${number % 6}` });
  return bundle;
}

const unchanged = createSmallProject();

/** Reuses unchanged records, as the editor does, so that their files aren't written again. */
function withSharedRecords(bundle: ProjectBundle): ProjectBundle {
  const { animations, commonEvents, database } = unchanged;
  return { ...bundle, animations, commonEvents, database: { ...database, items: bundle.database.items } };
}

/** Saves a project until the process is killed, and reports each finished save to its parent. */
async function saveForever(rootPath: string, firstNumber: number): Promise<void> {
  await shareKeyBeside(rootPath);
  const service = new ProjectService();
  await service.openProject(rootPath);
  for (let number = firstNumber; ; number += 1) {
    const bundle = withSharedRecords(numberedProject(number));
    if (number % 3 === 0) await service.writeRecovery(bundle, rootPath);
    await service.saveProject(bundle, rootPath);
    process.send?.(number);
  }
}

const [rootPath, firstNumber] = process.argv.slice(2);
if (process.send && rootPath !== undefined) await saveForever(rootPath, Number(firstNumber));
