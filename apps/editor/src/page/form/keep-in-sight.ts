/** As the `ref` of what a list has chosen, or of a message: scrolls to it once it is there. */
export function keepInSight(element: HTMLElement | null) {
  element?.scrollIntoView({ block: "nearest" });
}
