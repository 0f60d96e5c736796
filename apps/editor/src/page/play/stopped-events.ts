import type { EventFailure } from "@halvane/runtime/scenes/game-scene";
import { useEditorStore } from "../store/editor-store";
import { createViewState } from "../view-state/create-view-state";

const KEPT = 50;

/** The events that stopped with an error in the latest playtest, newest first. */
export const useStoppedEvents = createViewState<{ failures: readonly EventFailure[] }>({ failures: [] });

export function forgetStoppedEvents(): void {
  useStoppedEvents.setState({ failures: [] });
}

export function reportStoppedEvent(failure: EventFailure): void {
  const { addOutput, openedProject } = useEditorStore.getState();
  const map = openedProject?.bundle.maps.find(({ id }) => id === failure.mapId);
  addOutput(
    "error",
    `The event "${failure.eventName}" on "${map?.name ?? failure.mapId}" stopped: ${failure.message}`,
  );
  useStoppedEvents.setState(({ failures }) => ({ failures: [failure, ...failures].slice(0, KEPT) }));
}
