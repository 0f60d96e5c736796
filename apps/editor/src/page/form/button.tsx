import type { ComponentProps } from "react";

/**
 * Set `data-once` on buttons that do something new with each press, such as adding, copying or removing. The second
 * press of a double click is then ignored.
 */
interface ButtonProps extends ComponentProps<"button"> {
  /** "primary" is the main action of a view; "quiet" has no border until hovered. */
  look?: "primary" | "secondary" | "quiet" | "danger";
  small?: boolean;
}

export function Button({ look = "secondary", small = false, className = "", ...button }: ButtonProps) {
  return (
    <button
      type="button"
      className={`button button-${look} ${small ? "button-small" : ""} ${className}`}
      {...button}
    />
  );
}

interface GlyphButtonProps extends Omit<ComponentProps<"button">, "children"> {
  /** The accessible name, and the tooltip unless `title` is set. */
  label: string;
  glyph: string;
}

/** A small square button that shows one character, such as × or ↑. */
export function GlyphButton({ label, glyph, className = "", ...button }: GlyphButtonProps) {
  return (
    <button
      type="button"
      className={`glyph-button ${className}`}
      aria-label={label}
      title={label}
      {...button}
    >
      {glyph}
    </button>
  );
}

export function RemoveButton(button: Omit<GlyphButtonProps, "glyph">) {
  return <GlyphButton glyph="×" data-once {...button} />;
}
