import { restrictToNumbers } from "@halvane/runtime/input/typed-number";
import {
  type ComponentProps,
  type PointerEvent,
  type ReactNode,
  useEffect,
  useId,
  useLayoutEffect,
  useRef,
  type WheelEvent,
} from "react";
import type { NumberBounds } from "./field-values";
import { tooLong } from "./too-long";
import { useStableCallbacks } from "./use-stable-callbacks";
import { useTypedText } from "./use-typed-text";

/**
 * A one-line text input. A text that is too long stays, and an error shows by how much. The browser's own `maxlength`
 * would cut it.
 */
export function TextInput({ maxLength, ...props }: ComponentProps<"input">) {
  const input = { ...props, ...useTypedText<HTMLInputElement>(props) };
  const fault = tooLong(String(input.value ?? ""), maxLength);
  return (
    <>
      <input type="text" aria-invalid={fault !== undefined} {...input} />
      {fault && <small className="field-error">{fault}</small>}
    </>
  );
}

const selectText = (input: HTMLInputElement | null) => input?.select();

/** The first field of a dialog, with a suggested name that typing replaces. */
export function ProposedNameInput(props: ComponentProps<"input">) {
  return (
    <TextInput
      autoFocus
      ref={selectText}
      // Selects the text only if the focus comes from another control. After switching windows, the caret stays in
      // place.
      onFocus={({ target, relatedTarget }) => relatedTarget && selectText(target)}
      {...props}
    />
  );
}

const takeFractions = (input: HTMLInputElement) => restrictToNumbers(input, false);
const takeWholeNumbers = (input: HTMLInputElement) => restrictToNumbers(input, true);

interface NumberInputProps extends ComponentProps<"input"> {
  /** Accepts whole numbers only, so that "1,500" is read as fifteen hundred. */
  whole?: NumberBounds["whole"];
}

/**
 * A number input. `onChange` gets the text, and the caller converts it with `Number(text)`. `min` and `max` only
 * limit the arrows.
 */
export function NumberInput({ whole, ...props }: NumberInputProps) {
  return (
    <input
      {...props}
      {...useTypedText<HTMLInputElement>(props)}
      ref={whole ? takeWholeNumbers : takeFractions}
      type="number"
      onWheel={ignoreWheel}
      onKeyDownCapture={({ currentTarget }) => acceptInput(currentTarget)}
      // On a double click beside the digits, browsers select nothing.
      onDoubleClick={({ currentTarget }) => currentTarget.select()}
    />
  );
}

/**
 * The wheel changes the number in a focused input, even if the author wants to scroll the panel. A read-only input
 * scrolls with the panel and keeps the focus: authors often touch the trackpad between two digits.
 */
function ignoreWheel({ currentTarget: input }: WheelEvent<HTMLInputElement>) {
  input.readOnly = true;
  // Ends before the next frame is drawn, so that the input's arrows don't flicker. A key press ends it earlier.
  requestAnimationFrame(() => acceptInput(input));
}

function acceptInput(input: HTMLInputElement) {
  input.readOnly = false;
}

/**
 * A text input with several lines. Its text is set here, and not by React: React would also update the element's
 * default text with every letter, and the browser would then undo letter by letter.
 */
export function TextArea({ maxLength, ...props }: ComponentProps<"textarea">) {
  const { value, ...area } = { ...props, ...useTypedText<HTMLTextAreaElement>(props) };
  const fault = tooLong(String(value ?? ""), maxLength);
  const control = useRef<HTMLTextAreaElement>(null);
  useLayoutEffect(() => {
    const text = String(value ?? "");
    if (control.current && control.current.value !== text) control.current.value = text;
  }, [value]);
  return (
    <>
      <textarea aria-invalid={fault !== undefined} {...area} ref={control} />
      {fault && <small className="field-error">{fault}</small>}
    </>
  );
}

export function Select(props: ComponentProps<"select">) {
  return <select onPointerEnter={showWholeChoice} {...props} />;
}

/** A narrow list cuts off the selected option, so the tooltip shows it in full. */
function showWholeChoice({ currentTarget }: PointerEvent<HTMLSelectElement>) {
  currentTarget.title = currentTarget.selectedOptions[0]?.text ?? "";
}

interface CheckboxProps extends Omit<ComponentProps<"input">, "onChange"> {
  label: ReactNode;
  help?: ReactNode;
  onChange: (isChecked: boolean) => void;
}

export function Checkbox({ label, help, onChange, ...box }: CheckboxProps) {
  const id = useId();
  const control = (
    <label className="checkbox" title={box.title}>
      <input
        aria-describedby={help ? id : undefined}
        {...box}
        type="checkbox"
        onChange={({ target }) => onChange(target.checked)}
      />
      <span>{label}</span>
    </label>
  );
  if (!help) return control;
  return (
    <div className="field">
      {control}
      <small id={id} className="field-help">
        {help}
      </small>
    </div>
  );
}

export function Slider(props: ComponentProps<"input">) {
  return <input {...props} type="range" />;
}

interface ColorInputProps extends Omit<ComponentProps<"input">, "onChange" | "value"> {
  value: string;
  /** Called when the picker closes or a color is confirmed, not while the author is still trying colors. */
  onPick: (color: string) => void;
}

export function ColorInput({ value, onPick, ...input }: ColorInputProps) {
  const control = useRef<HTMLInputElement>(null);
  const latest = useStableCallbacks({ onPick });

  // React's `onChange` fires for every movement in the picker, the native `change` event only when it closes. But the
  // press that closes the picker comes before `change`, and may already paint with the color or remove this control.
  // So that press reports the color.
  useEffect(() => {
    const element = control.current;
    let chosen: string | undefined;
    const choose = () => {
      chosen = element?.value;
    };
    const report = () => {
      if (chosen !== undefined) latest.onPick(chosen);
      chosen = undefined;
    };
    element?.addEventListener("input", choose);
    element?.addEventListener("change", report);
    window.addEventListener("pointerdown", report, { capture: true });
    return () => {
      element?.removeEventListener("input", choose);
      element?.removeEventListener("change", report);
      window.removeEventListener("pointerdown", report, { capture: true });
    };
  }, [latest]);
  useEffect(() => {
    if (control.current) control.current.value = value;
  }, [value]);

  return <input {...input} ref={control} type="color" defaultValue={value} />;
}
