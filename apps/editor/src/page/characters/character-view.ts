import type { VisualDirection } from "@halvane/shared/model/directions";
import { createViewState } from "../view-state/create-view-state";

/** The view state of the Character Studio. */
export const useCharacterView = createViewState({
  action: "walk",
  facing: "south" as VisualDirection,
  name: "New adventurer",
  /** The id of the actor whose appearance is changed. */
  actorId: "",
});
