import type { ElementDefinition } from "@halvane/shared/model/elements";
import type { Choices } from "../../form/choice-field";

/** The element that a skill has, then the others; several records may share a key. */
export function elementChoices(elements: readonly ElementDefinition[], chosen: string): Choices {
  const keys = new Set([chosen, ...elements.map(({ key }) => key)]);
  return [...keys].map((key) => {
    const name = elements.find((element) => element.key === key)?.name;
    return [key, name ?? `${key} (not in the table)`] as const;
  });
}
