import type { VisualDirection } from "@halvane/shared/model/directions";
import { createViewState } from "../view-state/create-view-state";

/** How the author left the Character Studio. */
export const useCharacterView = createViewState({
  action: "walk",
  facing: "south" as VisualDirection,
  name: "New adventurer",
  /** The actor who gets another appearance. */
  actorId: "",
});
