import { checkAssetReference } from "../assets/asset-reference";
import type { CheckedProject } from "../checked-project";
import { error, type Issues, warning } from "../issue";

/** Skills and resistances reference an element by its key, not by its id. */
export function* checkElements({ database, records }: CheckedProject): Issues {
  const keys = new Set<string>();
  for (const element of database.elements) {
    const location = `Elements / ${element.name}`;
    if (keys.has(element.key)) {
      yield error(
        `element-key:${element.key}`,
        location,
        `Element key "${element.key}" is used more than once.`,
        "Give each element its own key — skills and resistances address elements by key, not by id.",
      );
    }
    keys.add(element.key);
    yield* checkAssetReference(records.assets, element.iconAssetId, location, "Element icon");
  }
  if (keys.size === 0) return;

  for (const skill of database.skills) {
    if (keys.has(skill.element)) continue;
    yield warning(
      `skill-element:${skill.id}`,
      `Skills / ${skill.name}`,
      `Element "${skill.element}" is not in the element table.`,
      "Add it to the Elements table, or pick an element that is in it. Until then this skill ignores every resistance.",
    );
  }
  for (const actor of database.actors) yield* checkRates(actor.elementRates, `Actors / ${actor.name}`, keys);
  for (const enemy of database.enemies)
    yield* checkRates(enemy.elementRates, `Enemies / ${enemy.name}`, keys);
}

function* checkRates(rates: Record<string, number>, location: string, keys: ReadonlySet<string>): Issues {
  for (const key of Object.keys(rates)) {
    if (keys.has(key)) continue;
    yield warning(
      `element-rate:${location}:${key}`,
      location,
      `Resistance to "${key}", which is not in the element table.`,
      "A rate whose key names no element can never apply. Add the element or remove the rate.",
    );
  }
}
