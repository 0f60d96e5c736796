import type { ElementDefinition } from "@halvane/shared/model/elements";
import type { Choices } from "../../form/choice-field";

/** The choices for a skill's element, starting with the current one. Several elements can have the same key. */
export function elementChoices(elements: readonly ElementDefinition[], chosen: string): Choices {
  const keys = new Set([chosen, ...elements.map(({ key }) => key)]);
  return [...keys].map((key) => {
    const name = elements.find((element) => element.key === key)?.name;
    return [key, name ?? `${key} (not in the table)`] as const;
  });
}
