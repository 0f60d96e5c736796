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

/** A one-line text control. Below a text that is longer than it may be stands by how much: browsers would cut it. */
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

/** The first field of a dialog that proposes a name: what is typed replaces it. */
export function ProposedNameInput(props: ComponentProps<"input">) {
  return (
    <TextInput
      autoFocus
      ref={selectText}
      // Whoever comes back from another window, and from no other control, finds the caret where it was.
      onFocus={({ target, relatedTarget }) => relatedTarget && selectText(target)}
      {...props}
    />
  );
}

const takeFractions = (input: HTMLInputElement) => takeNumbers(input, false);
const takeWholeNumbers = (input: HTMLInputElement) => takeNumbers(input, true);

interface NumberInputProps extends ComponentProps<"input"> {
  /** Its number has no fraction, so that "1,500" is fifteen hundred. */
  whole?: NumberBounds["whole"];
}

/** Hands its text to the change handler; `Number(text)` is the caller's. Bounds only guide the arrows. */
export function NumberInput({ whole, ...props }: NumberInputProps) {
  return (
    <input
      {...props}
      {...useTypedText<HTMLInputElement>(props)}
      ref={whole ? takeWholeNumbers : takeFractions}
      type="number"
      onWheel={leaveToScroll}
      // Beside its figures the browser marks nothing.
      onDoubleClick={({ currentTarget }) => currentTarget.select()}
    />
  );
}

/** With the focus, the wheel would change the number while the author only scrolls the panel. */
function leaveToScroll({ currentTarget }: WheelEvent<HTMLInputElement>) {
  currentTarget.blur();
}

/**
 * Several lines of text. React would write its default text anew with every letter, and the browser then takes each
 * letter for a step of its own to undo; so the text is only written where it differs.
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

/** A narrow list cuts its choice off: the tooltip has it whole. */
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
  /** Called once the picker is left or a colour is confirmed, not for every movement in it. */
  onPick: (color: string) => void;
}

export function ColorInput({ value, onPick, ...input }: ColorInputProps) {
  const control = useRef<HTMLInputElement>(null);
  const latest = useStableCallbacks({ onPick });

  // React's onChange reports every movement in the picker; only the platform's own event tells the end. It comes after
  // the press that closes the picker, which may already paint with the colour or take this control away.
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
