import type { CheckedProject } from "./checked-project";
import { error, type Issues } from "./issue";

/** A game needs a place to start and somebody to start with. */
export function* checkStart({ manifest, records }: CheckedProject): Issues {
  const { startingMapId, startingActorId } = manifest.settings;
  if (!records.maps.has(startingMapId)) {
    yield error(
      "starting-map",
      "Project Settings",
      "The configured starting map does not exist.",
      "Select an existing map as the starting map.",
    );
  }
  if (!records.actors.has(startingActorId)) {
    yield error(
      "starting-actor",
      "Project Settings",
      "The configured starting actor does not exist.",
      "Select an existing actor as the starting actor.",
    );
  }
}
