import type { Combatant } from "@halvane/shared/combat/combatants";
import type { EntitySprite, GameWorld } from "../../core/game-world";
import type { CombatFeedback } from "../callbacks";

const COLOR = { party: "#ff9d8a", enemy: "#ffffff" } as const;
const HEIGHT = 0.8;

/** Poison takes a point here and there: its number is the sum of a second, or of what was left to whoever it fells. */
export function showStatusLosses(
  { combat, player, enemyVisuals }: GameWorld,
  callbacks: Pick<CombatFeedback, "showDamageNumber" | "aboveHead">,
  hasSecondPassed: boolean,
): void {
  const show = (fighter: Combatant, sprite: EntitySprite) => {
    const { lostToStatuses: amount, team, alive } = fighter;
    if (amount === 0 || (alive && !hasSecondPassed)) return;
    fighter.lostToStatuses = 0;
    callbacks.showDamageNumber(sprite.x, callbacks.aboveHead(sprite, HEIGHT), amount, COLOR[team]);
  };
  const leader = combat?.combatants[0];
  if (leader && player) show(leader, player);
  for (const { combatant, object } of enemyVisuals) show(combatant, object);
}
