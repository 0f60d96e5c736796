/** A part of a text that its box has room for: letters are counted from 0, and `end` is the one behind the last. */
export interface TextPage {
  start: number;
  end: number;
  /** Where the last line begins. The next page goes on from there, so that the reader finds his way. */
  next: number;
}

/** Scrolls the box to the line with the letter `start`, and tells how far its text reaches from there. */
export function openTextPage(box: HTMLElement, letterEnds: readonly number[], start: number): TextPage {
  const style = getComputedStyle(box);
  const above = Number.parseFloat(style.paddingTop);
  const textHeight = box.scrollHeight - above;
  const lines = Math.round(textHeight / Number.parseFloat(style.lineHeight));
  // As they are drawn: in a page made larger or smaller, Safari's lines are a little lower than they are said to be.
  const lineHeight = textHeight / lines;
  const roomInLines = Math.round((box.clientHeight - above) / lineHeight);
  // Nobody sees it: all of it fits.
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
