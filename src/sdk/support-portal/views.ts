import type { TemplateHook, TemplateOptions } from './options.ts';

type Style = Partial<CSSStyleDeclaration>;

function styled<E extends HTMLElement | SVGElement>(element: E, style: Style): E {
  Object.assign(element.style, style);
  return element;
}
const div = (style: Style) => styled(document.createElement('div'), style);

function cross(): SVGElement {
  const svg = (kind: string, fields: Readonly<Record<string, string>>) => {
    const element = document.createElementNS('http://www.w3.org/2000/svg', kind);
    for (const [name, value] of Object.entries(fields)) element.setAttribute(name, value);
    return element as SVGElement;
  };
  const icon = svg('svg', { viewBox: '0 0 20 20', width: '20', height: '20' });
  icon.append(svg('path', { d: 'M4 4 16 16M16 4 4 16', stroke: '#333', 'stroke-width': '2.5', 'stroke-linecap': 'round' }));
  return icon;
}

const buttonLooks = {
  usual: { background: 'rgba(255, 255, 255, 0.9)', transform: 'scale(1)' },
  pointedAt: { background: 'rgba(0, 0, 0, 0.1)', transform: 'scale(1.1)' },
};

function buildCloseButton(): HTMLElement {
  const button = styled(document.createElement('button'), {
    ...buttonLooks.usual,
    position: 'absolute',
    top: '12px',
    right: '12px',
    zIndex: '10001',
    display: 'flex',
    alignItems: 'center',
    justifyContent: 'center',
    width: '32px',
    height: '32px',
    padding: '0',
    border: 'none',
    borderRadius: '50%',
    cursor: 'pointer',
    transition: 'background 0.2s, transform 0.2s',
  });
  button.setAttribute('aria-label', 'Close');
  button.append(cross());
  button.addEventListener('pointerenter', () => styled(button, buttonLooks.pointedAt));
  button.addEventListener('pointerleave', () => styled(button, buttonLooks.usual));
  return button;
}

const blocked = [
  'mousedown', 'mouseenter', 'mouseleave', 'mousemove', 'mouseout', 'mouseover', 'mouseup',
  'touchcancel', 'touchend', 'touchmove', 'touchstart',
]; // prettier-ignore
const stop = (event: Event) => event.stopPropagation();
/** The page below must not take what is meant for the portal. */
function blockClickThrough(element: HTMLElement): void {
  for (const type of blocked) element.addEventListener(type, stop);
}

const finished = (element: HTMLElement, hook: TemplateHook): HTMLElement => hook?.(element) || element;

/** Nothing of it is on the page yet. */
export function buildViews({ onOverlayShow, onPortalWindowShow, onCloseButtonShow }: TemplateOptions) {
  const overlayContainer = finished(
    div({ position: 'fixed', inset: '0', width: '100%', height: '100%', margin: '0', background: 'rgba(0, 0, 0, 0.8)', zIndex: '9999' }),
    onOverlayShow,
  );
  blockClickThrough(overlayContainer);
  const portalWindow = finished(
    div({
      position: 'absolute',
      top: '50%',
      left: '50%',
      transform: 'translate(-50%, -50%)',
      width: '90%',
      height: '90%',
      maxWidth: '900px',
      maxHeight: '700px',
      background: 'white',
      borderRadius: '8px',
      overflow: 'hidden',
    }),
    onPortalWindowShow,
  );
  overlayContainer.append(portalWindow);
  return { overlayContainer, portalWindow, closeButton: finished(buildCloseButton(), onCloseButtonShow) };
}

/** Invisible, but laid out, until the widget is ready. */
export function buildFrame(url: string): HTMLIFrameElement {
  const frame = Object.assign(document.createElement('iframe'), { src: url, allow: 'clipboard-read; clipboard-write' });
  return styled(frame, { width: '100%', height: '100%', border: 'none', borderRadius: '8px', visibility: 'hidden' });
}
