import { originOf } from "../maps/copied-cells";
import { memoize } from "../model/memoize";

interface Remembered {
  inputs: readonly unknown[];
  result: unknown;
}

const NO_INPUTS: readonly unknown[] = [];

/**
 * Lets the next run of the validator re-use what it worked out about records that have not changed since.
 * Edits never change a record in place, so a record that is still the same object still gives the same
 * result. Only functions that read nothing but their arguments can be remembered.
 */
export class ValidationMemory {
  readonly #resultsOf = memoize((_compute: object) => new WeakMap<object, Remembered>());

  recall<Subject extends object, Inputs extends unknown[], Result>(
    compute: (subject: Subject, ...inputs: Inputs) => Result,
    subject: Subject,
    ...inputs: Inputs
  ): Result {
    const known = this.#known(compute, subject, inputs);
    if (known) return known.result as Result;
    const result = compute(subject, ...inputs);
    this.#resultsOf(compute).set(subject, { inputs, result });
    return result;
  }

  /**
   * For a check that judges each cell by itself: whether painted cells are as right as those of the list that they were
   * copied from. Only what was written to since is looked at.
   */
  stayRight<Inputs extends unknown[], Result>(
    check: (cells: readonly never[], ...inputs: Inputs) => Result,
    isRight: (result: Result) => boolean,
    cells: readonly unknown[],
    ...inputs: Inputs
  ): boolean {
    const origin = originOf(cells);
    const before = origin && this.#known(check, origin.source, inputs);
    if (!before || !isRight(before.result as Result)) return false;
    const { start, end } = origin.written;
    return isRight(check(cells.slice(start, end) as never[], ...inputs));
  }

  knows<Subject extends object>(compute: (subject: Subject) => unknown, subject: Subject): boolean {
    return this.#resultsOf(compute).has(subject);
  }

  /** Spares the computation for a subject whose result is known beforehand. */
  learn<Subject extends object, Result>(
    compute: (subject: Subject) => Result,
    subject: Subject,
    result: Result,
  ): void {
    this.#resultsOf(compute).set(subject, { inputs: NO_INPUTS, result });
  }

  #known(compute: object, subject: object, inputs: readonly unknown[]): Remembered | undefined {
    const known = this.#resultsOf(compute).get(subject);
    return known?.inputs.every((input, index) => input === inputs[index]) ? known : undefined;
  }
}
