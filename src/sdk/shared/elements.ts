/** What the SDKs build their views from. */
type Style = Partial<CSSStyleDeclaration>;

export function styled<E extends HTMLElement | SVGElement>(element: E, style: Style): E {
  Object.assign(element.style, style);
  return element;
}
export const div = (style: Style): HTMLElement => styled(document.createElement('div'), style);

export function svg(kind: string, fields: Readonly<Record<string, string>>): SVGElement {
  const element = document.createElementNS('http://www.w3.org/2000/svg', kind);
  for (const [name, value] of Object.entries(fields)) element.setAttribute(name, value);
  return element as SVGElement;
}

/** Gets a view as it is built, and may change it or give another one instead. */
export type TemplateHook = ((element: HTMLElement) => HTMLElement | void) | undefined;
export const finished = (element: HTMLElement, hook: TemplateHook): HTMLElement => hook?.(element) || element;

const blocked = [
  'mousedown',
  'mouseenter',
  'mouseleave',
  'mousemove',
  'mouseout',
  'mouseover',
  'mouseup',
  'touchcancel',
  'touchend',
  'touchmove',
  'touchstart',
];
const stop = (event: Event) => event.stopPropagation();
/** The page below must not take what is meant for the element. */
export function blockClickThrough(element: HTMLElement): void {
  for (const type of blocked) element.addEventListener(type, stop);
}

/** Where a partner's page shall appear: an element, the first one that a selector finds, or else the body. */
export function containerFor(container: unknown, SdkError: new (message: string) => Error): Element {
  if (container instanceof Element) return container;
  if (typeof container !== 'string') return document.body;
  const found = document.querySelector(container);
  if (!found) throw new SdkError(`Element not found (document.querySelector('${container}')).`);
  return found;
}
