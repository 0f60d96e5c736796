import type { ComponentProps } from "react";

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

/** What these take away gives its place to the next of its kind. */
const REMOVING_GLYPHS = ["×", "✕"];

/** A small square button that shows one character, such as × or ↑. */
export function GlyphButton({ label, glyph, className = "", ...button }: GlyphButtonProps) {
  return (
    <button
      type="button"
      className={`glyph-button ${className}`}
      aria-label={label}
      title={label}
      data-once={REMOVING_GLYPHS.includes(glyph) || undefined}
      {...button}
    >
      {glyph}
    </button>
  );
}
