/** The sheets of the sample game's own things. The feet stand in the middle, four pixels above the lower edge. */
export const FURNISHING_FRAME = { frameWidth: 96, frameHeight: 112, originX: 48, originY: 108 } as const;
export const SEAL_FRAME = { frameWidth: 128, frameHeight: 144, originX: 64, originY: 140 } as const;
export const SEAL_OPENING_FRAMES = 8;

/** How long the relieved Warden reads, looks up, and takes to sit down, in milliseconds. */
export const RELIEVED_TIMES = [1900, 700, 180, 700, 400] as const;
