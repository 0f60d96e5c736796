import { linePoints } from "@halvane/shared/maps/map-points";
import type { Point } from "@halvane/shared/model/identifiers";
import { toHex } from "@halvane/shared/pixels/color-matching";
import { fromHex } from "@halvane/shared/pixels/colors";
import { floodFill } from "@halvane/shared/pixels/flood-fill";
import { getPixel, type PixelRegion, type RgbaColor } from "@halvane/shared/pixels/pixel-buffer";
import { type PointerEvent, useEffect, useRef, useState } from "react";
import { isPickPress, isPrimaryPress } from "../../form/command-key";
import { isOnSpot, type Spot, spotOf } from "../../form/stray-clicks";
import { useStableCallbacks } from "../../form/use-stable-callbacks";
import { reportOnce } from "../../output/report-once";
import type { PaintSession } from "./paint-session";
import { shapePoints, usePaintSettings } from "./paint-settings";

const TRANSPARENT: RgbaColor = [0, 0, 0, 0];

interface Drag {
  from: Point;
  to: Point;
}

/** Handles the pointer on the enlarged frame. All points are pixels of the frame. */
export function usePaintStrokes({ painting, show, stepDone }: PaintSession, frame: PixelRegion) {
  const settings = usePaintSettings();
  const { tool, color, tolerance } = settings;
  /** The pointer that is painting, and the number of the last step before the press. */
  const press = useRef<{ pointerId: number; pointerType: string; lastDone: number }>(undefined);
  /** The last point of the pencil's or eraser's stroke. */
  const strokeEnd = useRef<Point>(undefined);
  /**
   * Where a color was picked or an area filled. The second click of a double click there is ignored, because it may
   * be on another color. A click on the same place of another frame isn't part of a double click.
   */
  const pressedOnce = useRef<Spot & { frame: PixelRegion }>(undefined);
  const [drag, setDrag] = useState<Drag>();

  const isInFrame = ({ x, y }: Point) => x >= 0 && y >= 0 && x < frame.width && y < frame.height;
  const onSheet = ({ x, y }: Point): Point => ({ x: frame.x + x, y: frame.y + y });

  function pointAt(event: { clientX: number; clientY: number }, canvas: HTMLCanvasElement): Point {
    const shown = canvas.getBoundingClientRect();
    return {
      x: Math.floor(((event.clientX - shown.left) / shown.width) * frame.width),
      y: Math.floor(((event.clientY - shown.top) / shown.height) * frame.height),
    };
  }

  function paint(points: readonly Point[]) {
    const inFrame = points.filter(isInFrame);
    painting.paint(inFrame.map(onSheet), tool === "eraser" ? TRANSPARENT : fromHex(color));
    show(inFrame.map((point) => ({ ...onSheet(point), width: 1, height: 1 })));
  }

  /** The shape being dragged, unless the pointer is outside the frame. */
  const shapeOf = ({ from, to }: Drag) => (isInFrame(to) ? shapePoints(settings, from, to) : undefined);

  /**
   * Whether the event comes from the pointer that is painting, not from another finger or a palm beside the pen. Uses
   * the ref, because the rendered state can lag behind a release.
   */
  const isPressing = ({ pointerId }: PointerEvent) => press.current?.pointerId === pointerId;

  function takePressBack(lastDone: number) {
    onLostPointerCapture();
    if (painting.lastDone > lastDone) stepDone(painting.forgetStep());
  }

  const { cancelByKey } = useStableCallbacks({
    cancelByKey({ key }: KeyboardEvent) {
      if (key === "Escape" && press.current) takePressBack(press.current.lastDone);
    },
  });
  useEffect(() => {
    window.addEventListener("keydown", cancelByKey);
    return () => window.removeEventListener("keydown", cancelByKey);
  }, [cancelByKey]);

  function onPointerDown(event: PointerEvent<HTMLCanvasElement>) {
    // A second finger cancels the stroke of the first.
    if (press.current?.pointerType === "touch") takePressBack(press.current.lastDone);
    if (press.current || !event.isPrimary) return;
    const point = pointAt(event, event.currentTarget);
    if (!isInFrame(point)) return;
    // Painting would replace the color that the author wants to pick.
    if (isPickPress(event) && (tool === "pencil" || tool === "fill"))
      return reportOnce('To pick a color, choose "Pick" and click it.');
    if (!isPrimaryPress(event)) return;
    if (tool === "picker" || tool === "fill") {
      if (pressedOnce.current?.frame === frame && isOnSpot(event, pressedOnce.current)) return;
      pressedOnce.current = { ...spotOf(event), frame };
    }
    const { pointerId, pointerType } = event;
    event.currentTarget.setPointerCapture(pointerId);
    press.current = { pointerId, pointerType, lastDone: painting.lastDone };
    beginAt(point);
  }

  function beginAt(point: Point) {
    const { x, y } = onSheet(point);
    if (tool === "picker") {
      const picked = getPixel(painting.image, x, y);
      if (picked[3] > 0) usePaintSettings.setState({ color: toHex(picked) });
    } else if (tool === "fill") {
      stepDone(painting.replace(floodFill(painting.image, x, y, fromHex(color), tolerance)));
    } else if (tool === "pencil" || tool === "eraser") {
      strokeEnd.current = point;
      paint([point]);
    } else {
      // Paints the pixel in its own color. Nothing changes on the screen, but the stroke has begun, so Ctrl+Z waits
      // for its end.
      painting.paint([onSheet(point)], getPixel(painting.image, x, y));
      setDrag({ from: point, to: point });
    }
  }

  function onPointerMove(event: PointerEvent<HTMLCanvasElement>) {
    const { nativeEvent, currentTarget } = event;
    if (!isPressing(event)) return;
    if (drag) setDrag({ ...drag, to: pointAt(nativeEvent, currentTarget) });
    if (!strokeEnd.current) return;
    // Browsers combine all moves within a frame into one event. A fast stroke needs each of them.
    const moves = nativeEvent.getCoalescedEvents();
    const points: Point[] = [];
    for (const move of moves.length > 0 ? moves : [nativeEvent]) {
      const next = pointAt(move, currentTarget);
      const { x, y }: Point = strokeEnd.current;
      if (next.x === x && next.y === y) continue;
      points.push(...linePoints(x, y, next.x, next.y));
      strokeEnd.current = next;
    }
    if (points.length > 0) paint(points);
  }

  function onPointerUp(event: PointerEvent<HTMLCanvasElement>) {
    if (!isPressing(event)) return;
    const shape = drag && shapeOf({ ...drag, to: pointAt(event, event.currentTarget) });
    if (shape) paint(shape);
  }

  /** The system cancels a touch when it recognizes the palm of a hand that is about to draw with a pen. */
  function onPointerCancel(event: PointerEvent) {
    if (press.current?.pointerType === "touch" && isPressing(event)) takePressBack(press.current.lastDone);
  }

  /** Fires after every release, and when the system cancels the pointer. */
  function onLostPointerCapture(event?: PointerEvent) {
    if (event && !isPressing(event)) return;
    press.current = undefined;
    setDrag(undefined);
    strokeEnd.current = undefined;
    if (!painting.isInStroke) return;
    painting.commit();
    stepDone([]);
  }

  const shape = drag && shapeOf(drag);
  return {
    shape: shape && { points: shape.filter(isInFrame), color },
    handlers: { onPointerDown, onPointerMove, onPointerUp, onPointerCancel, onLostPointerCapture },
  };
}
