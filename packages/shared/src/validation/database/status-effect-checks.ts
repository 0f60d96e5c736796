import { checkAssetReference } from "../assets/asset-reference";
import type { CheckedProject } from "../checked-project";
import { type Issues, warning } from "../issue";

export function* checkStatusEffects({ database, records }: CheckedProject): Issues {
  for (const status of database.statusEffects) {
    const location = `Status effects / ${status.name}`;
    yield* checkAssetReference(records.assets, status.iconAssetId, location, "Status icon");
    const multipliers = {
      Attack: status.attackMultiplier,
      Defense: status.defenseMultiplier,
      Movement: status.movementMultiplier,
    };
    for (const [field, multiplier] of Object.entries(multipliers)) {
      if (multiplier !== 0) continue;
      yield warning(
        `status-zero-multiplier:${status.id}:${field}`,
        location,
        `${field} multiplier is 0, which is total, not "no change".`,
        "Use 1 for no change. Leave 0 only if this status really is meant to stop the carrier completely.",
      );
    }
  }
}
