/** Answers a uniform number in [0, 1). Rules take one as their last argument, so that a test can fix the rolls. */
export type RandomSource = () => number;
