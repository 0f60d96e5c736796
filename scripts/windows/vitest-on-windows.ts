import {
  ASYMMETRIC_MATCHERS_OBJECT,
  customMatchers,
  GLOBAL_EXPECT,
  JestAsymmetricMatchers,
  JestChaiExpect,
  JestExtend,
  setState,
} from "@vitest/expect";
import { fn, restoreAllMocks, spyOn } from "@vitest/spy";
import * as chai from "chai";

/**
 * Replaces Vitest under Wine, which can't run Vitest's compiler. It consists of the same packages as Vitest itself.
 */
export { afterAll, afterEach, beforeAll, beforeEach, describe, it } from "@vitest/runner";

for (const plugin of [JestExtend, JestChaiExpect, JestAsymmetricMatchers]) chai.use(plugin);
export const expect = Object.assign(
  (value: unknown, message?: string) => chai.expect(value, message),
  chai.expect,
  Reflect.get(globalThis, ASYMMETRIC_MATCHERS_OBJECT),
);
Reflect.set(globalThis, GLOBAL_EXPECT, expect);
setState({ assertionCalls: 0 }, expect);
const chaiExpect = chai.expect as unknown as { extend: (expect: unknown, matchers: object) => void };
chaiExpect.extend(expect, customMatchers);

const mocks = new Map<string, Record<string, object>>();

export const vi = {
  fn,
  spyOn,
  restoreAllMocks,
  hoisted: <Result>(make: () => Result) => make(),
  mock: (module: string, make: () => Record<string, object>) => mocks.set(module, make()),
};

/**
 * Returns the test's mock of a module's export. The mock is looked up on each access, because other files import the
 * module before the test defines the mock.
 */
export const mocked = (module: string, name: string) =>
  new Proxy({}, { get: (_, key) => Reflect.get(mocks.get(module)?.[name] ?? {}, key) });
