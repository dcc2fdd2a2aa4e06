import { type SendType, sendTypes } from './input.ts';
import { type LinkedState, loadLinkedStates } from './linked-states.ts';
import {
  type Attributes,
  elementsByName,
  formatingValue,
  getAttributeAsDouble,
  getBoolAttributeValue,
  type MarkupElement,
  MarkupError,
  nameAmong,
  parseMarkup,
} from './markup.ts';
import { idsOf } from './values.ts';

/** Something that the player can touch in a scene. */
export interface MarkupElementDescriptor {
  readonly type: 'NULL' | 'BUTTON' | 'ITEM';
  /** One that the scene has, or one that is made from its own `template` and laid into the `placeHolder`. */
  readonly behaviour: 'STATIC' | 'DYNAMIC';
  readonly template: string;
  readonly sendValue: SendType;
  /** "door_{0}" with an `interval` of "0..2" are three nodes. */
  readonly name: string;
  readonly interval: string;
  readonly placeHolder: string;
  /** The state in which a dynamic one begins. */
  readonly creation: string;
}

const descriptorOf = (attributes: Attributes): MarkupElementDescriptor => {
  const text = (key: string) => attributes.get(key) ?? '';
  return {
    type: nameAmong(['NULL', 'BUTTON', 'ITEM'], attributes, 'type', 'NULL'),
    behaviour: nameAmong(['STATIC', 'DYNAMIC'], attributes, 'behaviour', 'STATIC'),
    template: text('template'),
    sendValue: nameAmong(sendTypes, attributes, 'sendValue', 'NONE'),
    name: text('name'),
    creation: text('creation'),
    placeHolder: text('placeHolder'),
    interval: text('interval'),
  };
};

/** The nodes that an element stands for, with the index of each. */
export function nodesOf({ name, interval }: MarkupElementDescriptor): [index: number, id: string][] {
  if (!name.includes('{0}')) return [[0, name]];
  return idsOf(`[${interval}]`).map((index) => [Number(index), name.replace('{0}', index)]);
}

interface MarkupTemplate {
  readonly source: string;
  readonly elements: readonly MarkupElementDescriptor[];
}

const moments = ['start', 'restore', 'select', 'answer', 'end'] as const;
export type Moment = (typeof moments)[number];

export interface RoundDescription {
  readonly name: string;
  /** A popup shows above the round before it, and gives that free again unless it has a `jump` to what follows. */
  readonly type: 'GAME' | 'POPUP';
  readonly jump: boolean;
  /** How dark the game gets behind it; 0 leaves it as it is. */
  readonly dim: number;
  readonly template: MarkupTemplate;
  /** Expressions: whether it is played at all, and whether it is over. */
  readonly when: string;
  readonly until: string;
  readonly states: { readonly [M in Moment]?: LinkedState };
}

export interface MiniGameConfiguration {
  readonly rounds: readonly RoundDescription[];
  readonly states: ReadonlyMap<string, LinkedState>;
}

/** Reads a whole game, and refuses one that could not be played to its end. */
export function readMiniGame(source: string): MiniGameConfiguration {
  const document = parseMarkup(source);
  const states = loadLinkedStates(document);
  const templateOf = ({ attributes, children }: MarkupElement) =>
    [
      formatingValue(attributes.get('name')),
      { source: attributes.get('source') ?? '', elements: children.map((element) => descriptorOf(element.attributes)) },
    ] as const;
  const templates = new Map<string, MarkupTemplate>(elementsByName(document, 'template').map(templateOf));

  const named = <T>(things: ReadonlyMap<string, T>, kind: string, name: string): T => {
    const found = things.get(formatingValue(name));
    if (!found) throw new MarkupError(`There is no ${kind} "${name}". There are ${[...things.keys()].join(', ') || 'none'}.`);
    return found;
  };
  const rounds = elementsByName(document, 'round').map(({ attributes }): RoundDescription => {
    const template = named(templates, 'template', attributes.get('template') ?? '');
    const name = attributes.get('name') ?? '';
    if (!template.elements.some(({ type }) => type !== 'NULL')) throw new MarkupError(`Round "${name}" has nothing to touch.`);
    return {
      name,
      type: nameAmong(['GAME', 'POPUP'], attributes, 'type', 'GAME'),
      jump: getBoolAttributeValue(attributes, 'jump', false),
      dim: getAttributeAsDouble(attributes, 'dim', 0),
      template,
      when: attributes.get('when') ?? 'true',
      until: attributes.get('until') ?? (template.elements.some(({ sendValue }) => sendValue !== 'NONE') ? '{answer.gameOver}' : 'true'),
      states: Object.fromEntries(
        moments.flatMap((moment) => (attributes.has(moment) ? [[moment, named(states, 'linked state', attributes.get(moment)!)]] : [])),
      ),
    };
  });
  if (rounds.length === 0) throw new MarkupError('The game has no round.');
  return { rounds, states };
}
