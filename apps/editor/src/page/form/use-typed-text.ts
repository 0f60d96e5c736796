import { type ChangeEvent, type FocusEvent, useState } from "react";
import { isTyped } from "./undo-in-fields";

type TextControl = HTMLInputElement | HTMLTextAreaElement;

interface TypedTextProps<Control extends TextControl> {
  value?: string | number | readonly string[];
  onChange?: (event: ChangeEvent<Control>) => void;
  onBlur?: (event: FocusEvent<Control>) => void;
}

/**
 * Keeps showing what the author typed while the control has the focus, whatever the caller makes of it
 * (a clamped number, 0 for an emptied field). Leaving the control shows the stored value again.
 */
export function useTypedText<Control extends TextControl>(props: TypedTextProps<Control>) {
  const [typed, setTyped] = useState<string | null>(null);
  if (props.value === undefined) return props;
  return {
    value: typed ?? props.value,
    onChange(event: ChangeEvent<Control>) {
      setTyped(isTyped(event.nativeEvent) ? event.target.value : null);
      props.onChange?.(event);
    },
    onBlur(event: FocusEvent<Control>) {
      setTyped(null);
      props.onBlur?.(event);
    },
  };
}
