import { type PackedValue, packValue, unpackValue } from "@halvane/shared/packing/packed-value";
import { byteReader } from "./arriving-bytes";
import { ArrivingFiles } from "./arriving-files";
import type {
  DeliveredFile,
  HostDelivery,
  HostMessage,
  MessageForm,
  PageMessage,
  PagePiece,
} from "./messages";

/** Larger pieces would make the page drop frames. */
const PIECE_CHARACTERS = 256 * 1024;
const LONGEST_TURN_MS = 8;
const BYTES_IN_A_TURN = 512 * 1024;

export interface PageLink {
  send(message: PageMessage): void;
}

type SendPiece = (text: string) => void;
type NextBlob = () => Promise<Blob | undefined>;

function nextTask(): Promise<void> {
  return new Promise((resolve) => {
    const channel = new MessageChannel();
    channel.port1.onmessage = () => {
      channel.port1.close();
      resolve();
    };
    channel.port2.postMessage(null);
  });
}

/** Compresses in slices, because the browser does this work on the page's main thread. */
async function compress({ pieces }: PackedValue): Promise<string> {
  const { readable, writable } = new CompressionStream("deflate-raw");
  const compressed = new Response(readable).blob();
  const writer = writable.getWriter();
  for (const bytes of pieces) {
    for (let start = 0; start < bytes.length; start += BYTES_IN_A_TURN) {
      await writer.write(bytes.subarray(start, start + BYTES_IN_A_TURN));
      await nextTask();
    }
  }
  await writer.close();
  const blob = await compressed;
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => {
      // The result is empty if the text would be longer than the browser's limit.
      if (reader.result) resolve((reader.result as string).replace(/^[^,]*,/, ""));
      else reject(new Error("The data is too large to send at once."));
    };
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(blob);
  });
}

const BYTES_IN_ONE_CALL = 3 * 8192;

function base64Of({ pieces }: PackedValue): string {
  let text = "";
  for (const bytes of pieces) {
    for (let start = 0; start < bytes.length; start += BYTES_IN_ONE_CALL) {
      text += String.fromCharCode(...bytes.subarray(start, start + BYTES_IN_ONE_CALL));
    }
  }
  return btoa(text);
}

function blobOf(base64: string): Blob {
  return new Blob([Uint8Array.from(atob(base64), (character) => character.charCodeAt(0))]);
}

function* cutIntoPieces(data: string, form: MessageForm): Generator<PagePiece> {
  for (let start = 0; start < data.length; start += PIECE_CHARACTERS) {
    const end = start + PIECE_CHARACTERS;
    yield { data: data.slice(start, end), first: start === 0, last: end >= data.length, form };
  }
}

/** Unpacks a message in slices, so that the page stays responsive. */
async function unpackInTurns(more: NextBlob): Promise<unknown> {
  const work = unpackValue();
  const read = byteReader(more);
  let turnStart = performance.now();
  let step = work.next();
  while (!step.done) {
    const bytes = await read(step.value);
    if (performance.now() - turnStart > LONGEST_TURN_MS) {
      await nextTask();
      turnStart = performance.now();
    }
    step = work.next(bytes);
  }
  return step.value;
}

/**
 * Connects the page to the host. `bindingName` is the browser's function for messages to the host, and is hidden from
 * the page's own scripts. `receiverName` is the function that the host calls.
 */
export function connectToHost(
  bindingName: string,
  receiverName: string,
  onMessage: (message: HostMessage) => void,
): PageLink {
  const globals = globalThis as unknown as Record<string, unknown>;
  const binding = globals[bindingName] as SendPiece;
  delete globals[bindingName];
  const sendPiece = (piece: PagePiece) => binding(JSON.stringify(piece));

  const sendAtOnce = (message: PageMessage, packed: PackedValue) => {
    const pieces = packed.isPlain
      ? cutIntoPieces(JSON.stringify(message), "json")
      : cutIntoPieces(base64Of(packed), "packed");
    for (const piece of pieces) sendPiece(piece);
  };

  // While a long message is being sent, later messages wait here, so that they arrive in order.
  const waiting = new Map<PageMessage, PackedValue>();
  let longMessages = Promise.resolve();
  const sendInTurns = async (message: PageMessage, packed: PackedValue) => {
    if (!waiting.has(message)) return;
    try {
      for (const piece of cutIntoPieces(await compress(packed), "packed and compressed")) {
        if (!waiting.has(message)) return;
        // Removed immediately, so that a page that closes now doesn't send the message again.
        if (piece.last) waiting.delete(message);
        sendPiece(piece);
        await nextTask();
      }
    } catch (error) {
      // Reports the failure, because otherwise the caller would wait forever.
      const reason = error instanceof Error ? error.message : String(error);
      if (message.kind === "invoke") onMessage({ kind: "failure", id: message.id, message: reason });
    } finally {
      waiting.delete(message);
    }
  };

  let leaving = false;
  // Sends the remaining messages immediately when the page closes. This listener is added before the page's own, so
  // it also covers the page's last messages.
  addEventListener("beforeunload", () => {
    leaving = true;
    for (const [message, packed] of waiting) sendAtOnce(message, packed);
    waiting.clear();
    setTimeout(() => {
      leaving = false;
    });
  });

  const send = (message: PageMessage) => {
    const packed = packValue(message);
    const isShort = waiting.size === 0 && packed.bytes <= PIECE_CHARACTERS;
    if (leaving || isShort) return sendAtOnce(message, packed);
    waiting.set(message, packed);
    longMessages = longMessages.then(() => sendInTurns(message, packed));
  };

  const arriving = new Map<string, ArrivingFiles>();
  const receiveFile = async (file: DeliveredFile) => {
    const { delivery, first } = file;
    if (!first) {
      // If the message is unknown, the previous page had started to read it. The remaining files are ignored.
      arriving.get(delivery)?.add(file);
      return;
    }
    const files = new ArrivingFiles();
    arriving.set(delivery, files);
    files.add(file);
    const message = await unpackInTurns(() => files.next()).catch(() => undefined);
    arriving.delete(delivery);
    send({ kind: "delivered", delivery, read: message !== undefined });
    if (message) onMessage(message as HostMessage);
  };

  const receive = async (delivery: HostDelivery) => {
    if ("text" in delivery) onMessage(JSON.parse(delivery.text));
    else if ("abandoned" in delivery) arriving.delete(delivery.abandoned);
    else if ("file" in delivery) await receiveFile(delivery);
    else {
      const blobs = [blobOf(delivery.base64)];
      onMessage((await unpackInTurns(async () => blobs.shift())) as HostMessage);
    }
  };
  Object.defineProperty(globals, receiverName, { value: receive });
  return { send };
}
