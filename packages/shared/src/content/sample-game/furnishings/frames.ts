/** Frame size of the sample game's own sheets. The feet are in the middle, four pixels above the bottom edge. */
export const FURNISHING_FRAME = { frameWidth: 96, frameHeight: 112, originX: 48, originY: 108 } as const;
export const SEAL_FRAME = { frameWidth: 128, frameHeight: 144, originX: 64, originY: 140 } as const;
export const SEAL_OPENING_FRAMES = 8;

/** Frame durations of the relieved Warden in milliseconds: he reads, looks up and sits down. */
export const RELIEVED_TIMES = [1900, 700, 180, 700, 400] as const;
