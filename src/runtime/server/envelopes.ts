import { int, must, reader, text } from '../record.ts';

/** What an answer brings: the payload, and an error code that is 0 when all went well. */
export interface Answer {
  readonly payload: unknown;
  readonly code: number;
}
export type Body = Readonly<Record<string, unknown>>;

const code = { code: int };
const codeOf = (body: unknown) => reader(code)(body).code;

/** Some services write the code under one name, some under the other. */
const serviceCode = (body: Body) => {
  const service = reader({ ...code, errorCode: int })(body['service']);
  return service.errorCode || service.code;
};

const Reason = reader({ errorDescription: text, error_desc: text });

/** Why a service has said no, wherever it has written that. */
export function reasonIn(body: Body): string {
  const { errorDescription, error_desc } = Reason(body['service']);
  return errorDescription || error_desc || text(body['errorDescription'], 'errorDescription');
}

const main = (body: Body): Answer => ({ payload: body['response'], code: must(int)(body['errorCode'], 'errorCode') });
const simple = (body: Body): Answer => ({ payload: body, code: int(body['errorCode']) });

/** The services wrap their answers in different ways. */
export const envelopes = {
  COMMON: (body) => ({ payload: body['data'], code: codeOf(body['error']) }),
  MAIN: main,
  SIMPLE: simple,
  CLIENT_API: (body) => ({ payload: body['data'], code: serviceCode(body) }),
  COUPON: (body) => (codeOf(body) ? { payload: undefined, code: codeOf(body) } : { payload: body, code: 0 }),
  COMPOSITE: (body) => {
    const code = int(body['resultCode']);
    return code ? { payload: body['result'], code } : 'errorCode' in body ? main(body) : simple(body);
  },
} satisfies Record<string, (body: Body) => Answer>;
export type Envelope = keyof typeof envelopes;
