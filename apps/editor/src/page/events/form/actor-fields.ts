import type { CommandLists } from "../commands/command-records";
import { type CommandContext, type FormField, firstId, flag, mainRecord } from "./form-field";
import { lookalike } from "./lookalike";

/** The actor that the player starts as. This isn't always the first actor in the list. */
export function heroId({ actors }: CommandLists, { settings }: CommandContext): string {
  const { startingActorId } = settings;
  return actors.some(({ id }) => id === startingActorId) ? startingActorId : firstId(actors);
}

const ANYBODY = mainRecord("actorId", "Actor", "actors");

export const ACTOR_FIELD: FormField = {
  ...ANYBODY,
  begin: (_values, lists, context) => ({ actorId: heroId(lists, context) }),
};

/** The actor that looks like this event, unless that is the hero. */
function shownFollower(lists: CommandLists, context: CommandContext): string | undefined {
  const hero = heroId(lists, context);
  const others = lists.actors.filter(({ id }) => id !== hero);
  return lookalike(others, lists.images, context.home);
}

/** The actor who joins or leaves: the one that looks like this event, or else the next one after the hero. */
export const FOLLOWER_FIELD: FormField = {
  ...ANYBODY,
  begin(_values, lists, context) {
    const { actors } = lists;
    const hero = actors.findIndex(({ id }) => id === heroId(lists, context));
    const next = actors[hero + 1] ?? actors[0];
    return { actorId: shownFollower(lists, context) ?? next?.id ?? "" };
  },
};

/** Whether the event is removed when its character joins the party. Otherwise, the character would appear twice. */
export const LEAVES_PLACE_FIELD: FormField = {
  ...flag("leavesPlace", "Removes this event permanently"),
  begin: (_values, lists, context) => ({ leavesPlace: shownFollower(lists, context) !== undefined }),
  finish: ({ leavesPlace }) => ({ leavesPlace: leavesPlace || undefined }),
};
