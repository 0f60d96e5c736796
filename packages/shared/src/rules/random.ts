/**
 * Returns a random number from 0 (inclusive) to 1 (exclusive), like `Math.random`. Rules take it as their last
 * argument, so that tests can pass fixed numbers.
 */
export type RandomSource = () => number;
