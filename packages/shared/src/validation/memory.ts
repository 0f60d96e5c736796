import { copySource } from "../maps/copied-cells";
import { memoize } from "../model/memoize";

interface CachedResult {
  inputs: readonly unknown[];
  result: unknown;
}

const NO_INPUTS: readonly unknown[] = [];

/**
 * Caches results for records that have not changed since the last validation. Edits never change a record in place,
 * so the same object always has the same result. Only functions that read nothing but their arguments can be cached.
 */
export class ValidationMemory {
  readonly #resultsOf = memoize((_compute: object) => new WeakMap<object, CachedResult>());

  getOrCompute<Subject extends object, Inputs extends unknown[], Result>(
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
   * Whether a copied cell list is still valid, given that the original list was. Only checks the cells written since,
   * so this only works for checks that look at each cell by itself.
   */
  isStillValid<Inputs extends unknown[], Result>(
    check: (cells: readonly never[], ...inputs: Inputs) => Result,
    isRight: (result: Result) => boolean,
    cells: readonly unknown[],
    ...inputs: Inputs
  ): boolean {
    const origin = copySource(cells);
    const before = origin && this.#known(check, origin.source, inputs);
    if (!before || !isRight(before.result as Result)) return false;
    const { start, end } = origin.written;
    return isRight(check(cells.slice(start, end) as never[], ...inputs));
  }

  has<Subject extends object>(compute: (subject: Subject) => unknown, subject: Subject): boolean {
    return this.#resultsOf(compute).has(subject);
  }

  /** Stores a result that is already known, so that it needn't be computed. */
  store<Subject extends object, Result>(
    compute: (subject: Subject) => Result,
    subject: Subject,
    result: Result,
  ): void {
    this.#resultsOf(compute).set(subject, { inputs: NO_INPUTS, result });
  }

  #known(compute: object, subject: object, inputs: readonly unknown[]): CachedResult | undefined {
    const known = this.#resultsOf(compute).get(subject);
    return known?.inputs.every((input, index) => input === inputs[index]) ? known : undefined;
  }
}
