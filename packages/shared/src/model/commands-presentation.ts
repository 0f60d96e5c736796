/*
 * Holds the schemas for commands that affect the map, the screen and the sound, in three records
 * keyed by command type. commands.ts spreads them into one union, which picks a schema by its
 * `type` literal, and derives the command types from them. Many fields have defaults, so `{ type:
 * "fadeOut" }` parses to a command with `durationMs: 400`; afterwards an omitted field can't be
 * told from one that was given its default value. The small unexported schemas hold rules that
 * several commands share, so a change to one reaches each command that uses it.
 */
import { z } from "zod";
import {
  MoveRouteStepSchema,
  MoveTargetSchema,
  PictureCoordinateSchema,
  WEATHER_KINDS,
} from "./event-values";
import { HexColorSchema, IdentifierSchema } from "./identifiers";

/**
 * Diagonals fail here, although characters can face them. The order differs from
 * `CARDINAL_DIRECTIONS` in directions.ts, which has no effect on parsing.
 */
const CardinalDirectionSchema = z.enum(["north", "south", "east", "west"]);
/**
 * Counts whole cells from 0, so `x: 0.5` and `x: -1` fail. The schema doesn't know the size of the
 * map, so a parsed index isn't proof that the cell exists.
 */
const MapCellIndexSchema = z.int().min(0);
/**
 * Includes both ends. It has no default of its own, because the commands differ: `volume` falls
 * back to 0.55 in `playBgm` and to 0.4 in `playBgs`, but is required in `playSound`.
 */
const FractionSchema = z.number().min(0).max(1);
/**
 * Whole milliseconds up to one minute, where 0 is valid too. The `wait` command doesn't use this
 * schema and allows up to an hour.
 */
const DurationSchema = z.int().min(0).max(60_000);
/**
 * The tighter limit of ten seconds for `flashScreen` and `shakeScreen`. A flash of 10_001 ms
 * fails, while a fade of the same length passes through `DurationSchema`.
 */
const ShortDurationSchema = z.int().min(0).max(10_000);
/**
 * The label by which `movePicture` and `erasePicture` refer to a picture from `showPicture`. It's
 * free text of 1 to 64 characters, not an `IdentifierSchema` id like the `assetId` beside it.
 */
const PictureLabelSchema = z.string().min(1).max(64);

/** Commands that change the map or move characters on it. */
export const MAP_COMMANDS = {
  transferPlayer: z.object({
    type: z.literal("transferPlayer"),
    mapId: IdentifierSchema,
    x: MapCellIndexSchema,
    y: MapCellIndexSchema,
  }),
  changeParallax: z.object({
    type: z.literal("changeParallax"),
    assetId: IdentifierSchema.optional(),
    speedX: z.number().min(-4).max(4).default(0.5),
    speedY: z.number().min(-4).max(4).default(0.5),
    repeatX: z.boolean().default(true),
    repeatY: z.boolean().default(false),
    opacity: FractionSchema.default(1),
  }),
  changeMapTile: z.object({
    type: z.literal("changeMapTile"),
    layerId: IdentifierSchema,
    x: MapCellIndexSchema,
    y: MapCellIndexSchema,
    tileId: z.int().min(-1),
    collides: z.boolean().optional(),
  }),
  setMoveRoute: z.object({
    type: z.literal("setMoveRoute"),
    target: MoveTargetSchema,
    steps: z.array(MoveRouteStepSchema).min(1).max(64),
    repeat: z.boolean().default(false),
    skipIfBlocked: z.boolean().default(true),
    waitForCompletion: z.boolean().default(false),
  }),
  waitForMovement: z.object({ type: z.literal("waitForMovement") }),
  setEventLocation: z.object({
    type: z.literal("setEventLocation"),
    target: MoveTargetSchema,
    x: MapCellIndexSchema,
    y: MapCellIndexSchema,
    direction: CardinalDirectionSchema.optional(),
  }),
  jumpToPosition: z.object({
    type: z.literal("jumpToPosition"),
    target: MoveTargetSchema,
    x: MapCellIndexSchema,
    y: MapCellIndexSchema,
  }),
  eraseEvent: z.object({ type: z.literal("eraseEvent"), eventId: IdentifierSchema.optional() }),
  changeTransparency: z.object({
    type: z.literal("changeTransparency"),
    target: MoveTargetSchema,
    opacity: FractionSchema,
  }),
};

/** Commands that change the view: screen effects, pictures and the camera. */
export const SCREEN_COMMANDS = {
  fadeOut: z.object({ type: z.literal("fadeOut"), durationMs: DurationSchema.default(400) }),
  fadeIn: z.object({ type: z.literal("fadeIn"), durationMs: DurationSchema.default(400) }),
  tintScreen: z.object({
    type: z.literal("tintScreen"),
    color: HexColorSchema.default("#000000"),
    opacity: FractionSchema.default(0.5),
    durationMs: DurationSchema.default(400),
  }),
  flashScreen: z.object({
    type: z.literal("flashScreen"),
    color: HexColorSchema.default("#ffffff"),
    durationMs: ShortDurationSchema.default(250),
  }),
  shakeScreen: z.object({
    type: z.literal("shakeScreen"),
    durationMs: ShortDurationSchema.default(400),
    intensity: FractionSchema.default(0.5),
  }),
  scrollingText: z.object({
    type: z.literal("scrollingText"),
    lines: z.array(z.string().max(200)).min(1).max(200),
    speed: z.number().min(0.1).max(10).default(1),
  }),
  scrollMap: z.object({
    type: z.literal("scrollMap"),
    direction: CardinalDirectionSchema,
    distance: z.number().min(0).max(500).default(5),
    speed: z.number().min(0.1).max(60).default(4),
    waitForCompletion: z.boolean().default(true),
  }),
  setWeather: z.object({
    type: z.literal("setWeather"),
    weather: z.enum(WEATHER_KINDS),
    intensity: FractionSchema.default(0.5),
    durationMs: DurationSchema.default(1000),
  }),
  setTimeOfDay: z.object({
    type: z.literal("setTimeOfDay"),
    time: FractionSchema,
    durationMs: DurationSchema.default(2000),
  }),
  showPicture: z.object({
    type: z.literal("showPicture"),
    pictureId: PictureLabelSchema,
    assetId: IdentifierSchema,
    x: PictureCoordinateSchema.default(0.5),
    y: PictureCoordinateSchema.default(0.5),
    anchorX: FractionSchema.default(0.5),
    anchorY: FractionSchema.default(0.5),
    scale: z.number().min(0.01).max(16).default(1),
    opacity: FractionSchema.default(1),
  }),
  movePicture: z.object({
    type: z.literal("movePicture"),
    pictureId: PictureLabelSchema,
    x: PictureCoordinateSchema.default(0.5),
    y: PictureCoordinateSchema.default(0.5),
    scale: z.number().min(0.01).max(16).default(1),
    opacity: FractionSchema.default(1),
    durationMs: DurationSchema.default(400),
    waitForCompletion: z.boolean().default(false),
  }),
  erasePicture: z.object({ type: z.literal("erasePicture"), pictureId: PictureLabelSchema }),
  setCameraZoom: z.object({
    type: z.literal("setCameraZoom"),
    zoom: z.number().min(0.25).max(8).default(1),
    durationMs: DurationSchema.default(600),
    waitForCompletion: z.boolean().default(false),
  }),
  setCameraTarget: z.object({ type: z.literal("setCameraTarget"), target: MoveTargetSchema }),
  lockCameraToRegion: z.object({
    type: z.literal("lockCameraToRegion"),
    regionId: z.int().min(0).max(255).default(0),
  }),
};

/**
 * Values outside the range are rejected, not clamped: 0.2 fails instead of becoming 0.25. The
 * default is part of the schema, so `playBgm` and `playBgs` share it.
 */
const PitchSchema = z.number().min(0.25).max(4).default(1);
/**
 * Symmetric around the default of 0, which is the middle of the range.
 */
const PanSchema = z.number().min(-1).max(1).default(0);

/**
 * Commands for sound. `playMe` and `playSound` have no `pitch` or `pan`, and since objects drop
 * unknown fields, giving them one has no effect and raises no error. `waitForCompletion` is true
 * by default in `playMe`, as in `scrollMap`, but false in `setMoveRoute`, `movePicture` and
 * `setCameraZoom`.
 */
export const AUDIO_COMMANDS = {
  playBgm: z.object({
    type: z.literal("playBgm"),
    assetId: IdentifierSchema,
    volume: FractionSchema.default(0.55),
    pitch: PitchSchema,
    pan: PanSchema,
    fadeInMs: DurationSchema.default(0),
  }),
  fadeBgm: z.object({ type: z.literal("fadeBgm"), durationMs: DurationSchema.default(1000) }),
  stopBgm: z.object({ type: z.literal("stopBgm") }),
  saveBgm: z.object({ type: z.literal("saveBgm") }),
  resumeBgm: z.object({ type: z.literal("resumeBgm") }),
  playBgs: z.object({
    type: z.literal("playBgs"),
    assetId: IdentifierSchema,
    volume: FractionSchema.default(0.4),
    pitch: PitchSchema,
    pan: PanSchema,
    fadeInMs: DurationSchema.default(0),
  }),
  fadeBgs: z.object({ type: z.literal("fadeBgs"), durationMs: DurationSchema.default(1000) }),
  playMe: z.object({
    type: z.literal("playMe"),
    assetId: IdentifierSchema,
    volume: FractionSchema.default(0.8),
    waitForCompletion: z.boolean().default(true),
  }),
  playSound: z.object({ type: z.literal("playSound"), assetId: IdentifierSchema, volume: FractionSchema }),
};
