import type { CheckedProject } from "../checked-project";
import { error, type Issues, warning } from "../issue";

export function* checkFormations({ database, manifest }: CheckedProject): Issues {
  const { formationId, maxActiveParty } = manifest.settings.gameplay;
  if (formationId && !database.formations.some((formation) => formation.id === formationId)) {
    yield error(
      `party-formation:${formationId}`,
      "Settings / Gameplay",
      `Party formation "${formationId}" does not exist.`,
      "Choose a formation from the Database, or clear it to use the built-in trailing line.",
    );
  }
  for (const formation of database.formations) {
    const slots = formation.offsets.length;
    if (slots >= maxActiveParty) continue;
    yield warning(
      `formation-short:${formation.id}`,
      `Formations / ${formation.name}`,
      `Has ${slots} slots for an active party of ${maxActiveParty}.`,
      "Add a slot per active party member, or members past the last slot fall back to the trailing line.",
    );
  }
}
