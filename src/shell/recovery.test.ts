import { expect, test } from 'vitest';
import { recoverable } from './recovery.ts';

test.each<[types: string[], id: string | undefined, why: string]>([
  [['quest:1', 'pachinko:board:7', 'pachinko:8'], '7', 'the first item, behind its last colon'],
  [['PACHINKO', 'pachinko'], '', 'an item without an id'],
  [['quest:1'], undefined, 'nothing of the feature'],
])('%j: %s, %s', (types, id) => expect(recoverable(types, 'pachinko')).toBe(id));
