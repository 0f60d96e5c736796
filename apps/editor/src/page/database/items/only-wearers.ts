import type { Actor } from "@halvane/shared/model/actors";
import { aFewOf } from "@halvane/shared/text/listed";

/** Said of a piece of equipment that some actors can't use. */
export const onlyWearers = (able: readonly Actor[]) =>
  `Only ${aFewOf(able.map(({ name }) => name))} can equip it: nobody else has the animation.`;
