import type { Combatant } from "@halvane/shared/combat/combatants";
import type { EntitySprite, GameWorld } from "../../core/game-world";
import type { CombatFeedback } from "../callbacks";

/**
 * Shows damage from statuses such as poison as a sum once per second, because each tick costs only a point or so.
 * Fatal damage is shown at once.
 */
export function showStatusDamage(
  { combat, player, enemyVisuals }: GameWorld,
  callbacks: Pick<CombatFeedback, "showNumber">,
  hasSecondPassed: boolean,
): void {
  const show = (fighter: Combatant, sprite: EntitySprite) => {
    const { lostToStatuses: amount, team, alive } = fighter;
    if (amount === 0 || (alive && !hasSecondPassed)) return;
    fighter.lostToStatuses = 0;
    callbacks.showNumber(sprite, team === "party" ? "hurt" : "drained", amount);
  };
  const leader = combat?.combatants[0];
  if (leader && player) show(leader, player);
  for (const { combatant, object } of enemyVisuals) show(combatant, object);
}
