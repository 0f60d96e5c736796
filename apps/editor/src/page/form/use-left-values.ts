import { useRef } from "react";

/**
 * For a choice that gives the field beside it another kind of value. What the field held is there again when the author
 * comes back to the choice: walking through a list with the arrows must not cost him his words.
 */
export function useLeftValues<Choice extends string, Value>(choice: Choice, value: Value) {
  const left = useRef(new Map<Choice, Value>());
  return (next: Choice, first: Value): Value => {
    left.current.set(choice, value);
    return left.current.get(next) ?? first;
  };
}
