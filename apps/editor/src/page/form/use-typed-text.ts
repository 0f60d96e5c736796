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

/** True if the fields show the values of one record, but edit several records. */
export const EditsSeveralRecords = createContext(false);

/**
 * Shows the typed text while the control has the focus, even if the caller stores something else (a clamped number,
 * or 0 for an empty field). On blur, the stored value is shown again.
 */
export function useTypedText<Control extends TextControl>(props: TypedTextProps<Control>) {
  const [typed, setTyped] = useState<string | null>(null);
  const editsSeveralRecords = useContext(EditsSeveralRecords);
  if (props.value === undefined) return props;
  const shown = typed ?? props.value;
  return {
    value: shown,
    /** React doesn't report typing that results in the same text, but the other records may have a different text. */
    onInput(event: FormEvent<Control>) {
      const isSame = editsSeveralRecords && event.currentTarget.value === String(shown);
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
