import { type ChildProcess, spawn } from "node:child_process";
import { once } from "node:events";
import { type AddressInfo, createServer } from "node:net";
import type { Readable } from "node:stream";
import { setTimeout as pause } from "node:timers/promises";
import { PNG } from "pngjs";

/** Keys without a letter, as the WebDriver standard names them. */
const KEY_CODES = { Enter: "\uE007", Escape: "\uE00C", ArrowRight: "\uE014" };

/**
 * A page in Safari's engine, in a window on a virtual screen. Uses the WebDriver protocol over HTTP: the browser
 * answers each request when the action is complete.
 */
export class WebKitPage {
  readonly #programs: ChildProcess[] = [];
  #session = "";

  async open(url: string): Promise<void> {
    const screen = this.#start("Xvfb", ["-displayfd", "3", "-screen", "0", "1440x900x24"]);
    const [display] = await once(screen.stdio[3] as Readable, "data");
    const port = await freePort();
    this.#start("WebKitWebDriver", [`--port=${port}`], { DISPLAY: `:${String(display).trim()}` });
    const driver = `http://127.0.0.1:${port}`;
    while (!(await fetch(`${driver}/status`).catch(() => undefined))) await pause(50);
    const { sessionId } = await post<{ sessionId: string }>(`${driver}/session`, { capabilities: {} });
    this.#session = `${driver}/session/${sessionId}`;
    await post(`${this.#session}/url`, { url });
  }

  /** Runs a function in the page. The function can use only its arguments. */
  evaluate<Args extends unknown[], Answer>(run: (...args: Args) => Answer, ...args: Args): Promise<Answer> {
    return post(`${this.#session}/execute/sync`, { script: `return (${run})(...arguments)`, args });
  }

  async keys(...moves: ["keyDown" | "keyUp", keyof typeof KEY_CODES][]): Promise<void> {
    const actions = moves.map(([type, key]) => ({ type, value: KEY_CODES[key] }));
    await post(`${this.#session}/actions`, { actions: [{ type: "key", id: "keyboard", actions }] });
  }

  async picture(): Promise<PNG> {
    const { value } = (await (await fetch(`${this.#session}/screenshot`)).json()) as { value: string };
    return PNG.sync.read(Buffer.from(value, "base64"));
  }

  /** Also works after a failed start. The browser ends together with its screen. */
  async close(): Promise<void> {
    for (const program of this.#programs) {
      if (program.exitCode === null && program.kill()) await once(program, "exit");
    }
  }

  #start(name: string, args: string[], env = {}): ChildProcess {
    // Ends the program together with the test run: otherwise it would keep running after an interruption.
    const program = spawn("setpriv", ["--pdeathsig", "TERM", name, ...args], {
      env: { ...process.env, ...env },
      stdio: ["ignore", "ignore", "ignore", "pipe"],
    });
    this.#programs.push(program);
    return program;
  }
}

async function post<Answer>(address: string, body: object): Promise<Answer> {
  const response = await fetch(address, { method: "POST", body: JSON.stringify(body) });
  const { value } = (await response.json()) as { value: Answer & { message: string } };
  if (!response.ok) throw new Error(value.message);
  return value;
}

async function freePort(): Promise<number> {
  const server = createServer().listen(0, "127.0.0.1");
  await once(server, "listening");
  const { port } = server.address() as AddressInfo;
  server.close();
  await once(server, "close");
  return port;
}
