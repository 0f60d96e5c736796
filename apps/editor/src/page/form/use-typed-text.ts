import {
  type ChangeEvent,
  createContext,
  type FocusEvent,
  type FormEvent,
  useContext,
  useState,
} from "react";
import { isNewText, isTyped } from "./undo-in-fields";

type TextControl = HTMLInputElement | HTMLTextAreaElement;

interface TypedTextProps<Control extends TextControl> {
  value?: string | number | readonly string[];
  onChange?: (event: ChangeEvent<Control>) => void;
  onBlur?: (event: FocusEvent<Control>) => void;
}

/** Whether the fields show the values of one record and write to several. */
export const WritesToSeveral = createContext(false);

/**
 * Keeps showing what the author typed while the control has the focus, whatever the caller makes of it
 * (a clamped number, 0 for an emptied field). Leaving the control shows the stored value again.
 */
export function useTypedText<Control extends TextControl>(props: TypedTextProps<Control>) {
  const [typed, setTyped] = useState<string | null>(null);
  const writesToSeveral = useContext(WritesToSeveral);
  if (props.value === undefined) return props;
  const shown = typed ?? props.value;
  return {
    value: shown,
    /** React reports no text that replaces the same one; yet it may be new to the other records. */
    onInput(event: FormEvent<Control>) {
      const isSame = writesToSeveral && event.currentTarget.value === String(shown);
      if (isSame && isNewText(event.nativeEvent)) props.onChange?.(event as ChangeEvent<Control>);
    },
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
