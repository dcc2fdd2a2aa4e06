import { BadData } from '../../runtime/record.ts';

/** One frame of the STOMP protocol, version 1.2: a command, headers in their order, a text. */
export interface Stomp {
  readonly command: string;
  readonly headers: ReadonlyMap<string, string>;
  readonly body: string;
}

/** Without these headers a frame makes no sense. */
const required = new Map([
  ['CONNECTED', ['version']],
  ['MESSAGE', ['destination', 'message-id', 'subscription']],
  ['RECEIPT', ['receipt-id']],
]);

const escapes: Readonly<Record<string, string>> = { '\\': '\\\\', '\n': '\\n', '\r': '\\r', ':': '\\c' };
const signs: Readonly<Record<string, string>> = { '\\\\': '\\', '\\n': '\n', '\\r': '\r', '\\c': ':' };

const escaped = (text: string) => text.replace(/[\\\n\r:]/g, (sign) => escapes[sign]!);
const unescaped = (text: string) => (text.includes('\\') ? text.replace(/\\[\\nrc]/g, (pair) => signs[pair]!) : text);

export function printed({ command, headers, body }: Stomp): string {
  let text = `${command}\n`;
  for (const [name, value] of headers) text += `${escaped(name)}:${escaped(value)}\n`;
  return `${text}\n${body}\0`;
}

/** Line ends alone are a sign of life. */
export const isHeartbeat = (text: string): boolean => /^[\r\n]*$/.test(text);

/** Lines end with LF or CRLF, and any number of empty ones may come first. */
export function parsed(frame: string): Stomp {
  const end = frame.includes('\0') ? frame.lastIndexOf('\0') : frame.length;
  let at = Math.max(0, frame.search(/[^\r\n]/));
  const nextLine = () => {
    const start = at;
    const feed = frame.indexOf('\n', start);
    const stop = feed < 0 || feed > end ? end : feed;
    at = Math.min(stop + 1, end);
    return frame.slice(start, frame[stop - 1] === '\r' ? stop - 1 : stop);
  };
  const command = nextLine();
  const headers = new Map<string, string>();
  const read = command === 'CONNECTED' ? String : unescaped; // older versions know no escapes, and here it is still open which one is spoken
  for (let line = nextLine(); line !== ''; line = nextLine()) {
    const colon = line.indexOf(':');
    const name = read(line.slice(0, colon));
    // Of a header that comes twice the first one counts.
    if (colon > 0 && !headers.has(name)) headers.set(name, read(line.slice(colon + 1)));
  }
  for (const name of required.get(command) ?? []) if (!headers.has(name)) throw new BadData(`Header ${name} is not present in ${command}`);
  return { command, headers, body: frame.slice(at, end) };
}

/** How often one side sends a sign of life, and how often it wants to receive one, in ms; 0 is never. */
export interface Heartbeat {
  readonly send: number;
  readonly receive: number;
}
export const heartbeatText = ({ send, receive }: Heartbeat): string => `${send},${receive}`;

export function parsedHeartbeat(text = ''): Heartbeat {
  const [send, receive, ...more] = text.split(',').map(Number);
  return send! >= 0 && receive! >= 0 && more.length === 0 ? { send: send!, receive: receive! } : { send: 0, receive: 0 };
}

/** In each direction the slower of both rates, or none if one side does not care. */
export const negotiated = (mine: Heartbeat, theirs: Heartbeat): Heartbeat => ({
  send: slower(mine.send, theirs.receive),
  receive: slower(mine.receive, theirs.send),
});
const slower = (a: number, b: number) => (a && b ? Math.max(a, b) : 0);
