import { useRef } from "react";

/**
 * Keeps the typed value of each option when a drop-down list's options need different kinds of values. Otherwise,
 * moving through the options with the arrow keys would lose typed text.
 */
export function useValuePerOption<Choice extends string, Value>(choice: Choice, value: Value) {
  const left = useRef(new Map<Choice, Value>());
  return (next: Choice, first: Value): Value => {
    left.current.set(choice, value);
    return left.current.get(next) ?? first;
  };
}
