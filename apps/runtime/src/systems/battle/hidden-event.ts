import { entryBody, type GameWorld, type RuntimeEventVisual } from "../../core/game-world";

/** A map event that enemies replace during a battle, and its state before the battle. */
export interface HiddenEvent {
  visual: RuntimeEventVisual;
  visible: boolean;
  solid: boolean;
}

export function hideEvent({ eventVisuals }: GameWorld, eventId: string): HiddenEvent | undefined {
  const visual = eventVisuals.find(({ event }) => event.id === eventId);
  return visual && hideVisual(visual);
}

export function hideVisual(visual: RuntimeEventVisual): HiddenEvent {
  const { object } = visual;
  const hidden: HiddenEvent = {
    visual,
    visible: object.visible,
    solid: entryBody(object)?.enable ?? false,
  };
  setPresence(visual, false, false);
  return hidden;
}

/** Shows the event again, unless the map has been rebuilt since. */
export function showEvent({ eventVisuals }: GameWorld, hidden: HiddenEvent): void {
  const { visual, visible, solid } = hidden;
  if (eventVisuals.includes(visual)) setPresence(visual, visible, solid);
}

function setPresence({ object }: RuntimeEventVisual, visible: boolean, solid: boolean): void {
  object.setVisible(visible);
  const body = entryBody(object);
  if (body) body.enable = solid;
}
