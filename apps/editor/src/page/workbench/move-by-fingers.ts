/** The middle between two fingers, and their distance. */
interface Grip {
  x: number;
  y: number;
  spread: number;
}

/**
 * Pans a scrollable view with two fingers on a touch screen, and zooms it by pinching. Browsers only report the pinch
 * of a touchpad, as a wheel event with Control. This sends the same event, on which the view already zooms.
 */
export function moveByFingers(view: HTMLElement, signal: AbortSignal): void {
  const pressed = new Map<number, PointerEvent>();
  let grip: Grip | undefined;

  /** Undefined unless there are exactly two fingers. With a pen, they are the palm of the hand that draws. */
  function currentGrip(): Grip | undefined {
    const [one, two, third] = pressed.values();
    if (!one || !two || third || one.pointerType !== "touch" || two.pointerType !== "touch") return undefined;
    return {
      x: (one.clientX + two.clientX) / 2,
      y: (one.clientY + two.clientY) / 2,
      spread: Math.max(1, Math.hypot(one.clientX - two.clientX, one.clientY - two.clientY)),
    };
  }

  function onPress(event: PointerEvent) {
    // Only the first finger on the screen is primary. If others seem to be there, their releases were lost.
    for (const [id, { pointerType }] of pressed) {
      if (event.isPrimary && pointerType === event.pointerType) pressed.delete(id);
    }
    pressed.set(event.pointerId, event);
    grip = currentGrip();
  }

  function onRelease({ pointerId, pointerType }: PointerEvent) {
    pressed.delete(pointerId);
    // After a pen's stroke, the palm may still touch the screen.
    grip = pointerType === "touch" ? currentGrip() : undefined;
  }

  function onMove(event: PointerEvent) {
    if (!pressed.has(event.pointerId)) return;
    pressed.set(event.pointerId, event);
    if (grip) event.stopImmediatePropagation();
  }

  function follow() {
    const next = currentGrip();
    if (!grip || !next) return;
    // The view scrolls by whole pixels. The rest counts for the next move.
    const x = Math.round(next.x - grip.x);
    const y = Math.round(next.y - grip.y);
    view.scrollBy(-x, -y);
    const deltaY = 100 * Math.log(grip.spread / next.spread);
    grip = { x: grip.x + x, y: grip.y + y, spread: next.spread };
    const place = { clientX: next.x, clientY: next.y };
    view.dispatchEvent(new WheelEvent("wheel", { ...place, deltaY, ctrlKey: true, cancelable: true }));
  }

  view.addEventListener("pointerdown", onPress, { capture: true, signal });
  view.addEventListener("pointermove", onMove, { capture: true, signal });
  // Fires after the `pointermove` of each finger. Between those, the fingers of a fast pan would seem to pinch.
  view.addEventListener("touchmove", follow, { passive: true, signal });
  for (const type of ["pointerup", "pointercancel"] as const) {
    window.addEventListener(type, onRelease, { capture: true, signal });
  }
}
