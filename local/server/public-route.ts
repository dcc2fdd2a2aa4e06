/*
 * Pairs a method's path with a function that reads the raw fields through the method's `args`
 * before the handler gets them, and that carries the method's `envelope` as a property.
 */
import { reader } from '../../src/runtime/record.ts';
import type { Method } from '../../src/runtime/server.ts';
import type { Envelope } from '../../src/runtime/server/envelopes.ts';
import type { Fields } from './request.ts';

/** An answer for somebody who has no session. */
export interface PublicRoute {
  (fields: Fields): object;
  readonly envelope?: Envelope | undefined;
}

export const publicRoute = <A>(
  { base, path, args, envelope }: Method<A, any>,
  answer: (asked: A, fields: Fields) => object,
): [string, PublicRoute] => [
  `${base}/${path}`,
  Object.assign((fields: Fields) => answer(reader(args)(fields, path), fields), { envelope }),
];
