import { fills } from '../../engine/layout/layout.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { RenderTargetNode } from '../../engine/nodes/render-target.ts';
import type { Rectangle } from '../../engine/nodes/values.ts';
import type { Host } from '../../runtime/host.ts';
import type { MachineContainer } from './container.ts';
import { MachineInput, pointerEvents } from './input.ts';

const scaled = ({ x, y, width, height }: Rectangle, scale: number): Rectangle => ({
  x: x * scale,
  y: y * scale,
  width: width * scale,
  height: height * scale,
});

/** Shows the machine there, tells it how large it is, and gives it the player's touches. */
export function showIn(host: Host, container: MachineContainer, area: SceneNode): MachineInput {
  const { game } = area;
  const picture = Object.assign(new RenderTargetNode(game), { layout: fills, guest: container, mode: 'once' as const });
  area.add(picture);
  area.scaleY = -1; // a machine counts its rows from below
  host.on(container.changed, () => picture.invalidate());

  const measure = () => {
    const { texture } = picture.shown ?? {};
    if (!texture) return;
    const bounds = area.bounds();
    const page = game.canvas.getBoundingClientRect();
    const onPage = scaled(bounds, page.width / game.screen.width);
    const { x, y } = scaled(bounds, game.density);
    const { width, height } = texture;
    container.viewportChanged({ x, y, width, height }, { ...onPage, x: page.x + onPage.x, y: page.y + onPage.y });
    picture.invalidate();
  };
  host.on(picture.textureReady, measure);
  measure();

  const input = new MachineInput(picture);
  for (const event of pointerEvents) host.on(input.events[event], (at) => container.isConnected && container.dispatch('INPUT', event, at));
  return input;
}
