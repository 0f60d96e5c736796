import { checkAssetReference } from "../assets/asset-reference";
import type { CheckedProject } from "../checked-project";
import { duplicateIds } from "../duplicate-ids";
import { error, type Issues } from "../issue";

export function* checkTroops(project: CheckedProject): Issues {
  const { database, records } = project;
  yield* duplicateIds(project, database.troops, "Troops");
  for (const troop of database.troops) {
    const location = `Troops / ${troop.name}`;
    for (const { enemyId } of troop.members) {
      if (records.enemies.has(enemyId)) continue;
      yield error(
        `troop-enemy:${troop.id}:${enemyId}`,
        location,
        `Enemy "${enemyId}" does not exist.`,
        "Choose an existing enemy or remove this member.",
      );
    }
    yield* checkAssetReference(records.assets, troop.battleMusicAssetId, location, "Battle music");
    yield* checkAssetReference(records.assets, troop.battleBackgroundAssetId, location, "Battle background");
  }
}
