/** The part of a text that fits into its box. Letters are counted from 0; `end` is the index after the last one. */
export interface TextPage {
  start: number;
  end: number;
  /** The start of the last line. The next page begins with this line, so that readers keep their place. */
  next: number;
}

/** Scrolls the box to the line with the letter `start`, and returns the part of the text that fits from there. */
export function openTextPage(box: HTMLElement, letterEnds: readonly number[], start: number): TextPage {
  const style = getComputedStyle(box);
  const above = Number.parseFloat(style.paddingTop);
  const textHeight = box.scrollHeight - above;
  const lines = Math.round(textHeight / Number.parseFloat(style.lineHeight));
  // Measured, because in a zoomed page, Safari's actual line height is slightly smaller than the computed one.
  const lineHeight = textHeight / lines;
  const roomInLines = Math.round((box.clientHeight - above) / lineHeight);
  // The box is hidden, so all of the text counts as fitting.
  if (!(roomInLines > 0)) return { start, end: letterEnds.length, next: letterEnds.length };
  const textTop = box.getBoundingClientRect().top + above - box.scrollTop;
  const written = document.createRange();
  written.selectNodeContents(box);
  const lineOf = (letter: number) => {
    written.setEnd(box.firstChild!, letterEnds[letter]!);
    return Math.floor((written.getBoundingClientRect().bottom - textTop) / lineHeight);
  };
  const firstOfLine = (line: number) => {
    let from = start;
    let to = letterEnds.length;
    while (from < to) {
      const middle = Math.floor((from + to) / 2);
      if (lineOf(middle) < line) from = middle + 1;
      else to = middle;
    }
    return from;
  };
  const lastTop = lines - roomInLines;
  const top = start < letterEnds.length ? Math.max(0, Math.min(lineOf(start), lastTop)) : 0;
  const end = firstOfLine(top + roomInLines);
  const lastLine = firstOfLine(top + roomInLines - 1);
  box.scrollTop = top * lineHeight;
  return { start, end, next: lastLine > start ? lastLine : end };
}
