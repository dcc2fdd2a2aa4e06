/** The text in which a mini game is described, and how its attributes are read. */

import { Category, logger } from '../../runtime/log.ts';

const log = logger('Markup', Category.MACHINE);

export type Attributes = ReadonlyMap<string, string>;
export interface MarkupElement {
  readonly name: string;
  readonly attributes: Attributes;
  readonly children: readonly MarkupElement[];
}

/** A description that no game can be made of. */
export class MarkupError extends Error {
  override name = 'MarkupError';
}

const token = /<!--[\s\S]*?-->|<\?[\s\S]*?\?>|<(\/?)([\w:.-]+)((?:\s+[\w:.-]+\s*=\s*(?:"[^"]*"|'[^']*'))*)\s*(\/?)>|[^<]+|</g;
const attribute = /([\w:.-]+)\s*=\s*(?:"([^"]*)"|'([^']*)')/g;
const entities: Readonly<Record<string, string>> = { lt: '<', gt: '>', quot: '"', apos: "'", amp: '&' };
const plain = (text: string) => text.replace(/&(\w+);/g, (whole, name: string) => entities[name] ?? whole);

/** Elements and their attributes; text between them is for the reader of the file. */
export function parseMarkup(source: string): MarkupElement {
  const top = { name: '', attributes: new Map<string, string>(), children: [] as MarkupElement[] };
  const open = [top];
  const fail = (at: number, problem: string): never => {
    throw new MarkupError(`Line ${source.slice(0, at).split('\n').length}: ${problem}`);
  };
  for (const { 0: text, 1: closes, 2: name, 3: attributes = '', 4: isEmpty, index } of source.matchAll(token)) {
    if (text === '<') fail(index, `"${source.slice(index, index + 30)}" is no element.`);
    if (!name) continue;
    if (closes) {
      const { name: opened } = open.pop()!;
      if (opened !== name) fail(index, opened ? `"</${name}>" closes "<${opened}>".` : `"</${name}>" closes nothing.`);
      continue;
    }
    const values = [...attributes.matchAll(attribute)].map(([, key, double, single]) => [key!, plain(double ?? single!)] as const);
    const element = { name, attributes: new Map(values), children: [] };
    open.at(-1)!.children.push(element);
    if (!isEmpty) open.push(element);
  }
  const last = open.at(-1)!;
  if (last !== top) fail(source.length, `"<${last.name}>" is never closed.`);
  return top.children[0] ?? fail(0, 'There is no element.');
}

/** All with this name, in the order of the text. */
export const elementsByName = (element: MarkupElement, name: string): MarkupElement[] => [
  ...(element.name === name ? [element] : []),
  ...element.children.flatMap((child) => elementsByName(child, name)),
];

/** `AddComponentAction` names the kind ADD_COMPONENT_ACTION; an underscore of the text is doubled. */
export const formatingValue = (text = ''): string =>
  text
    .replaceAll('_', '__')
    .replace(/([a-z])(?=[A-Z])/g, '$1_')
    .toUpperCase();

/** What is missing, or no number, is the default. */
export function getAttributeAsDouble(attributes: Attributes, key: string, otherwise: number): number {
  const text = attributes.get(key)?.trim();
  return text && Number.isFinite(Number(text)) ? Number(text) : otherwise;
}

export function getAttributeAsInt(attributes: Attributes, key: string, otherwise: number): number {
  const text = attributes.get(key);
  if (text === undefined) return otherwise;
  if (!/^\s*[+-]?\d+\s*$/.test(text)) throw new MarkupError(`"${key}" should be a whole number, but is "${text}".`);
  return Number(text);
}

/** Any text means yes, "false" too: files rely on it. An empty one means no. */
export const getBoolAttributeValue = (attributes: Attributes, key: string, otherwise: boolean): boolean =>
  attributes.has(key) ? attributes.get(key) !== '' : otherwise;

/** One of some names, in capitals or not. A name that only later games know counts as none, so that the rest of the game plays. */
export function nameAmong<const T extends string>(names: readonly T[], attributes: Attributes, key: string, otherwise: T): T {
  const text = attributes.get(key);
  const found = text ? names.find((name) => name === text.toUpperCase()) : otherwise;
  if (!found) log.warn(`"${key}" should be one of ${names.join(', ')}, but is "${text}".`);
  return found ?? otherwise;
}
