import type { ComponentProps, ReactNode } from "react";

interface ButtonProps extends ComponentProps<"button"> {
  /** "primary" is the one main action of a view; "quiet" has no frame until it is pointed at. */
  look?: "primary" | "secondary" | "quiet" | "danger";
  small?: boolean;
}

/**
 * Such buttons act on another thing each time: what they take away gives its place to the next of its kind, and what they
 * add or copy would be there twice after a double click.
 */
const ACTS_ANEW = /^(×|✕|⧉|＋|Add\b|Duplicate\b)/;

/** By what it says; see `stray-clicks.ts`. */
const once = (label: ReactNode) => ACTS_ANEW.test(String(label)) || undefined;

export function Button({ look = "secondary", small = false, className = "", ...button }: ButtonProps) {
  return (
    <button
      type="button"
      className={`button button-${look} ${small ? "button-small" : ""} ${className}`}
      data-once={once(button.children)}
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
      data-once={once(glyph)}
      {...button}
    >
      {glyph}
    </button>
  );
}
