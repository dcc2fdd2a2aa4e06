/*
 * Checks the wire formats without any connection: the server's address, binary frames, STOMP text
 * and the agreement on heartbeats. Frames are written as hex, and one sample serves both writing
 * and reading, so both directions are held to the same layout.
 */
import { expect, test } from 'vitest';
import { reader } from '../../runtime/record.ts';
import { Match } from './endpoint.ts';
import { decode, encode } from './frames.ts';
import { negotiated, parsed, parsedHeartbeat, printed } from './stomp.ts';

const bytes = (hex: string) => Uint8Array.from(hex.split(' '), (byte) => Number.parseInt(byte, 16));
/**
 * The first frame takes 8 + 3 = 11 bytes, the second is a bare head of 8, which makes 19.
 */
const two = bytes('00 00 00 07 00 00 00 03 61 62 63 00 00 00 07 00 00 00 00');

test.each(['wss://bay/rt/', 'https://bay/rt'])('a matcher may name the server as %s', (address) => {
  expect(reader(Match)({ address, token: 't', destination: 'd' }).address).toBe('https://bay/rt');
});

test('frames are written byte by byte as the server expects them', () => {
  const payloads = [bytes('61 62 63'), new Uint8Array()];
  expect(encode(payloads.map((payload) => ({ type: 7, payload })))).toEqual(two);
});

// Cut at 17, the second head is incomplete, since it would end at 19. The view from byte 11 fails
// if decode ignores the offset and reads its buffer from the start.
test.each([
  { of: 'two frames', hex: two, frames: ['7: abc', '7: '] },
  { of: 'a close frame', hex: bytes('00 00 00 00 00 00 00 00'), frames: ['0: '] },
  { of: 'a second frame that is cut off', hex: two.subarray(0, 17), frames: ['7: abc'] },
  { of: 'less than the head of a frame', hex: two.subarray(0, 5), frames: [] },
  { of: 'a part of a bigger buffer', hex: two.subarray(11), frames: ['7: '] },
])('reads $of', ({ hex, frames }) => {
  expect(decode(hex).map(({ type, payload }) => `${type}: ${new TextDecoder().decode(payload)}`)).toEqual(frames);
});

// Read as signed, ff ff ff f8 is -8. Together with the head of 8 the frame would end where it
// began, and the loop would never advance.
test('a frame of negative length is refused, not read for ever', () => {
  expect(() => decode(bytes('00 00 00 07 ff ff ff f8 00 00 00 00'))).toThrow('-8 bytes');
});

// Escapes apply to header names and values, but not to the body, whose backslash stays. Printing
// gives the same text only if the order of the headers is kept.
test('a message with odd headers comes back as it was', () => {
  const text = 'MESSAGE\nsubscription:0\nmessage-id:a\\cb\\n\\\\\ndestination:/player\nx\\cy:z\n\n{"text":"two\\nlines"}\0';
  const message = parsed(text);
  expect([message.headers.get('message-id'), message.body]).toEqual(['a:b\n\\', '{"text":"two\\nlines"}']);
  expect(printed(message)).toBe(text);
});

// The value holds a backslash followed by n, which unescaping would turn into a line feed.
test('a greeting has no escapes', () => {
  expect(parsed('CONNECTED\nversion:1.2\nsession:bay\\new\n\n\0').headers.get('session')).toBe('bay\\new');
});

test('a message without an id is refused', () => {
  expect(() => parsed('MESSAGE\nsubscription:0\ndestination:/player\n\n\0')).toThrow('Header message-id is not present in MESSAGE');
});

// Each side's sending rate meets the other's receiving rate: with "15000,0" we receive every
// max(10000, 15000) ms and send nothing. A missing second number turns off both directions.
test.each([
  { theirs: '0,5000', send: 10_000, receive: 0, why: 'the server sends none' },
  { theirs: '15000,0', send: 0, receive: 15_000, why: 'the slower rate counts' },
  { theirs: '5000', send: 0, receive: 0, why: 'it makes no sense' },
  { theirs: undefined, send: 0, receive: 0, why: 'the server says nothing' },
])('heart-beats when the server offers $theirs: $why', ({ theirs, send, receive }) => {
  expect(negotiated({ send: 10_000, receive: 10_000 }, parsedHeartbeat(theirs))).toEqual({ send, receive });
});

// The body keeps its CRLFs, and what follows the last NUL is ignored. The command "constructor"
// would find an inherited member if the required headers were looked up in a plain object instead
// of a Map.
test.each([
  { text: 'RECEIPT\r\nreceipt-id:7\r\n\r\nbody\r\n\r\nmore\0', command: 'RECEIPT', body: 'body\r\n\r\nmore', why: 'lines end with CRLF' },
  { text: '\r\n\nRECEIPT\nreceipt-id:7\n\n\0\n', command: 'RECEIPT', body: '', why: 'signs of life stand around it' },
  { text: 'RECEIPT\nno colon\nreceipt-id:7\n\n\0', command: 'RECEIPT', body: '', why: 'a line is no header' },
  { text: 'constructor\nreceipt-id:7\n\n\0', command: 'constructor', body: '', why: 'its command is a word of the language' },
])('a frame is read although $why', ({ text, command, body }) => {
  expect(parsed(text)).toEqual({ command, headers: new Map([['receipt-id', '7']]), body });
});
