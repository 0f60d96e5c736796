import type { ComponentProps, MouseEvent } from "react";
import { flushSync } from "react-dom";
import { Button } from "./button";
import { keepInSight } from "./keep-in-sight";
import { beginNaming } from "./undo-in-fields";

const allFields = () => [
  ...document.querySelectorAll<HTMLInputElement | HTMLSelectElement>("input:not([type=checkbox]), select"),
];

interface AddButtonProps extends Omit<ComponentProps<typeof Button>, "onClick"> {
  onAdd: () => void;
  /** Returns the new entry in a sorted list, where it may not be the last one. */
  findEntry?: () => Element | null | undefined;
}

/** Adds an entry with its own fields to a form, such as a rule. Scrolls to the entry and focuses its first field. */
export function AddButton({ onAdd, findEntry, ...button }: AddButtonProps) {
  function add({ currentTarget }: MouseEvent<HTMLElement>) {
    const before = new Set(allFields());
    flushSync(onAdd);
    const entry = findEntry?.();
    const field = allFields().find((candidate) => entry?.contains(candidate) ?? !before.has(candidate));
    if (!field) return;
    // If the button is just below the entry, it stays visible too, so that the author can add another one.
    keepInSight(currentTarget);
    keepInSight(field.closest<HTMLElement>(".card") ?? field);
    if (field instanceof HTMLInputElement) beginNaming(field);
    else field.focus({ preventScroll: true });
  }
  return <Button small data-once onClick={add} {...button} />;
}
