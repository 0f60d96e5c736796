import { useRef } from "react";

/**
 * Remembers the value of a field for each option of the choice beside it, when the options need different kinds of
 * values. Moving through the options with the arrow keys then doesn't lose typed text.
 */
export function useLeftValues<Choice extends string, Value>(choice: Choice, value: Value) {
  const left = useRef(new Map<Choice, Value>());
  return (next: Choice, first: Value): Value => {
    left.current.set(choice, value);
    return left.current.get(next) ?? first;
  };
}
