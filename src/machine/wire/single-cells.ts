import { type Cell, cellOf, type Sent } from '../answer.ts';
import { fieldsOf, type Machine } from '../machine.ts';
import { byField, isRecord, orEmpty, readable } from './forms.ts';

const key = /(F_(\d+)_)?P_(\d+)_0(?!\d)/g;

/** Those whose icons an answer tells. */
export const cellsByField = (gameField: unknown): ReadonlyMap<number, readonly Required<Cell>[]> =>
  new Map(
    Object.entries(orEmpty(byField)(gameField)).flatMap(([name, told]) =>
      isRecord(told) && isRecord(told['reels'])
        ? [[Number(/\d+/.exec(name)?.[0]), readable(Object.keys(told['reels']), cellOf)] as const]
        : [],
    ),
  );
export const isInFirstLine = ({ line }: Cell): boolean => line === 0;

/**
 * Where each cell turns by itself, a server of the newer shape may count it as a reel of its own, line after line: on a
 * field of five reels, its "P_7_0" is our "P_2_1".
 */
export function inWholeReels(answer: Sent, machine: Machine): Sent {
  const fields = fieldsOf(machine);
  if (!isRecord(answer['machine']) || !fields.some(({ independent }) => independent)) return answer;
  const told = cellsByField(answer['machine']['gameField']);

  const withOurKeys = (text: string, inField: number) =>
    text.replace(key, (own: string, prefix: string | undefined, field: string | undefined, column: string) => {
      const { independent, reels = 0, rows = 0 } = fields[Number(field ?? inField)] ?? {};
      const index = Number(column);
      const isCell =
        independent && told.get(Number(field ?? inField))?.every(isInFirstLine) !== false && index >= reels && index < reels * rows;
      return isCell ? `${prefix ?? ''}P_${index % reels}_${Math.floor(index / reels)}` : own;
    });
  const retell = (told: unknown, inField = 0): unknown => {
    if (typeof told === 'string') return withOurKeys(told, inField);
    if (Array.isArray(told)) return told.map((each) => retell(each, inField));
    if (!isRecord(told)) return told;
    return Object.fromEntries(
      Object.entries(told).map(([name, inner]) => [
        withOurKeys(name, inField),
        name === 'gameField' ? byField(inner) : retell(inner, inField),
      ]),
    );
  };
  /** Within a field, keys don't name it again. */
  const byField = (told: unknown): unknown =>
    !isRecord(told) || 'reels' in told
      ? retell(told)
      : Object.fromEntries(Object.entries(told).map(([name, inner]) => [name, retell(inner, Number(/\d+/.exec(name)?.[0]))]));
  return { ...answer, machine: retell(answer['machine']) };
}
