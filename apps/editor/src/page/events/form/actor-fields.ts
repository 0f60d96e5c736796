import type { CommandLists } from "../commands/command-records";
import { type CommandContext, type FormField, firstId, flag, mainRecord } from "./form-field";
import { lookalike } from "./lookalike";

/** Whom the game begins with: the first of the list may never be in it. */
export function heroId({ actors }: CommandLists, { settings }: CommandContext): string {
  const { startingActorId } = settings;
  return actors.some(({ id }) => id === startingActorId) ? startingActorId : firstId(actors);
}

const ANYBODY = mainRecord("actorId", "Actor", "actors");

export const ACTOR_FIELD: FormField = {
  ...ANYBODY,
  begin: (_values, lists, context) => ({ actorId: heroId(lists, context) }),
};

/** Whom the event shows, unless that is the hero. */
function shownCompanion(lists: CommandLists, context: CommandContext): string | undefined {
  const hero = heroId(lists, context);
  const others = lists.actors.filter(({ id }) => id !== hero);
  return lookalike(others, lists.images, context.home);
}

/** Who joins or leaves is whom the event shows, else whoever comes after the hero in the list. */
export const COMPANION_FIELD: FormField = {
  ...ANYBODY,
  begin(_values, lists, context) {
    const { actors } = lists;
    const hero = actors.findIndex(({ id }) => id === heroId(lists, context));
    const next = actors[hero + 1] ?? actors[0];
    return { actorId: shownCompanion(lists, context) ?? next?.id ?? "" };
  },
};

/** Whom the event shows is not left standing beside himself. */
export const LEAVES_PLACE_FIELD: FormField = {
  ...flag("leavesPlace", "Removes this event for good"),
  begin: (_values, lists, context) => ({ leavesPlace: shownCompanion(lists, context) !== undefined }),
  finish: ({ leavesPlace }) => ({ leavesPlace: leavesPlace || undefined }),
};
