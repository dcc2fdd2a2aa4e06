import { inflateRawSync } from 'node:zlib';

/** The server's own reading and writing of the wire, apart from the client's, so that neither hides the other's mistakes. */
export interface Stomp {
  readonly command: string;
  readonly headers: Readonly<Record<string, string>>;
  readonly body: string;
}

const types = { close: 0, text: 1, compressed: 2 };
/** Bytes, of all frames of one message together. */
const mostUnpacked = 1_000_000;

const framed = (type: number, payload: string): Buffer => {
  const body = Buffer.from(payload);
  const head = Buffer.alloc(8);
  head.writeInt32BE(type, 0);
  head.writeInt32BE(body.length, 4);
  return Buffer.concat([head, body]);
};
export const goodbye = framed(types.close, '');
export const beat = framed(types.text, '\n');

const escapes: Readonly<Record<string, string>> = { '\\': '\\\\', '\n': '\\n', '\r': '\\r', ':': '\\c' };
const plain = Object.fromEntries(Object.entries(escapes).map(([sign, escaped]) => [escaped, sign]));

export function written(command: string, headers: Readonly<Record<string, string | number>>, body = ''): Buffer {
  const lines = Object.entries(headers).map(
    ([name, value]) => `${name}:${String(value).replace(/[\\\n\r:]/g, (sign) => escapes[sign]!)}\n`,
  );
  return framed(types.text, `${command}\n${lines.join('')}\n${body}\0`);
}

/** The frames of one message on the wire; a heart-beat is `undefined`. */
export function* read(bytes: Buffer): Generator<Stomp | undefined> {
  let room = mostUnpacked;
  for (let at = 0; at < bytes.length;) {
    const [type, length] = [bytes.readInt32BE(at), bytes.readInt32BE(at + 4)];
    if (length < 0 || at + 8 + length > bytes.length) throw new RangeError(`A frame of ${length} bytes does not fit.`);
    const payload = bytes.subarray(at + 8, (at += 8 + length));
    const unpacked = type === types.compressed ? inflateRawSync(payload, { maxOutputLength: room }) : payload;
    room -= unpacked.length;
    const text = unpacked.toString();
    yield text === '\n' ? undefined : stomp(text);
  }
}

function stomp(text: string): Stomp {
  const end = text.indexOf('\n\n');
  const [command = '', ...lines] = text.slice(0, end).split('\n');
  const headers = lines.map((line) => {
    const colon = line.indexOf(':');
    return [line.slice(0, colon), line.slice(colon + 1).replace(/\\[\\nrc]/g, (escaped) => plain[escaped]!)];
  });
  return { command, headers: Object.fromEntries(headers) as Record<string, string>, body: text.slice(end + 2, -1) };
}
