import type { ComponentProps } from "react";

/**
 * One that adds, copies, takes away or asks for a file acts anew each time: `data-once` keeps the second press of a
 * double click from doing so as well.
 */
interface ButtonProps extends ComponentProps<"button"> {
  /** "primary" is the one main action of a view; "quiet" has no frame until it is pointed at. */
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
  /** The accessible name, and the tooltip unless `title` says something else. */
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

/** Takes a row out of a list. */
export function RemoveButton(button: Omit<GlyphButtonProps, "glyph">) {
  return <GlyphButton glyph="×" data-once {...button} />;
}
