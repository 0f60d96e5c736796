import { takeNumbers } from "@halvane/runtime/input/typed-number";
import {
  type ComponentProps,
  type PointerEvent,
  type ReactNode,
  useEffect,
  useLayoutEffect,
  useRef,
  type WheelEvent,
} from "react";
import type { NumberBounds } from "./field-values";
import { tooLong } from "./too-long";
import { useStableCallbacks } from "./use-stable-callbacks";
import { useTypedText } from "./use-typed-text";

/**
 * A one-line text input. If the text is too long, an error below says by how much; with `maxlength`, the browser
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

const takeFractions = (input: HTMLInputElement) => takeNumbers(input, false);
const takeWholeNumbers = (input: HTMLInputElement) => takeNumbers(input, true);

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
      onWheel={leaveToScroll}
      // A double click beside the digits selects nothing in browsers.
      onDoubleClick={({ currentTarget }) => currentTarget.select()}
    />
  );
}

/** While the input is focused, the wheel would change the number when the author only wants to scroll the panel. */
function leaveToScroll({ currentTarget }: WheelEvent<HTMLInputElement>) {
  currentTarget.blur();
}

/**
 * A text input with several lines. Sets the text only if it differs from the input's: React would also update the
 * default text with every letter, and the browser would then treat each letter as its own undo step.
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
  onChange: (isChecked: boolean) => void;
}

export function Checkbox({ label, onChange, ...box }: CheckboxProps) {
  return (
    <label className="checkbox" title={box.title}>
      <input {...box} type="checkbox" onChange={({ target }) => onChange(target.checked)} />
      <span>{label}</span>
    </label>
  );
}

export function Slider(props: ComponentProps<"input">) {
  return <input {...props} type="range" />;
}

interface ColorInputProps extends Omit<ComponentProps<"input">, "onChange" | "value"> {
  value: string;
  /** Called once when the picker closes or a colour is confirmed, not for every movement in it. */
  onPick: (color: string) => void;
}

export function ColorInput({ value, onPick, ...input }: ColorInputProps) {
  const control = useRef<HTMLInputElement>(null);
  const latest = useStableCallbacks({ onPick });

  // React's `onChange` fires for every movement in the picker, the native `change` event only when it closes. But the
  // press that closes the picker comes before `change`, and may already paint with the colour or remove this control.
  // So the colour is reported on that press.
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
