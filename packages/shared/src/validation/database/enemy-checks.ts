import { checkAssetReference } from "../assets/asset-reference";
import type { CheckedProject } from "../checked-project";
import { error, type Issues } from "../issue";

export function* checkEnemies({ database, records }: CheckedProject): Issues {
  for (const enemy of database.enemies) {
    const location = `Enemy: ${enemy.name}`;
    yield* checkAssetReference(records.assets, enemy.spriteAssetId, location, "Enemy sprite");
    yield* checkAssetReference(records.assets, enemy.shadowAssetId, location, "Enemy shadow");
    for (const skillId of enemy.skillIds) {
      if (records.skills.has(skillId)) continue;
      yield error(
        `enemy-skill:${enemy.id}:${skillId}`,
        location,
        `Skill "${skillId}" does not exist.`,
        "Assign an existing skill.",
      );
    }
  }
}
