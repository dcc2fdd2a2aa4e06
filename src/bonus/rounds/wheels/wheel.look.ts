import {
  type Child,
  container,
  full,
  type Look,
  par,
  repeat,
  type SourceNode,
  sprite,
  type States,
  text,
  to,
  visibleOnly,
} from '../../../engine/scenes/source.ts';

interface Wheel extends Look {
  readonly id: string;
  readonly assets: string;
  readonly sectors: number;
  /** Pictures of a sector by the state in which it shows them. */
  readonly types: Readonly<Record<string, string>>;
  /** The rim's and the pointer's pictures; `rim` and `pointer` unless said. */
  readonly rim?: string;
  readonly pointer?: string;
  readonly fontSize?: number;
  readonly radius?: number;
  readonly labelStates?: States;
  readonly onSector?: (i: number) => Child;
}
/** 600 wide. Its parts are `<id>_disc`, which turns, `<id>_pointer` and `<id>_beam`; each sector is an `item_sector_0` with its `item_txt_0`. */
export function sectorWheel(wheel: Wheel, ...hub: Child[]): SourceNode {
  const {
    id,
    assets,
    sectors,
    types,
    rim = 'rim',
    pointer = 'pointer',
    fontSize = 46,
    radius = 204,
    labelStates,
    onSector,
    ...place
  } = wheel;
  const width = Math.ceil(2 * 282 * Math.sin(Math.PI / sectors));
  const names = Object.keys(types);
  const part = (i: number): SourceNode =>
    container(
      { angle: (360 * i) / sectors, size: [0, 0] },
      container(
        {
          id: `item_sector_${i}`,
          size: [width, 282],
          y: -141,
          states: {
            ...Object.fromEntries(names.map((name) => [name, visibleOnly(names, name)])),
            dark: to({ brightness: 0.4, saturation: 0.4 }),
          },
        },
        names.map((name, type) => sprite(`${assets}/${types[name]}`, { id: name, size: full, hidden: type > 0 })),
      ),
      onSector?.(i),
      text('', 'label', {
        id: `item_txt_${i}`,
        y: -radius,
        size: [width * 0.62, fontSize * 1.3],
        fontSize,
        ...(labelStates && { states: labelStates }),
      }),
    );
  return container(
    { id, size: [600, 600], ...place },
    container(
      { id: `${id}_disc`, size: full },
      Array.from({ length: sectors }, (_, i) => part(i)),
    ),
    sprite(`${assets}/beam`, {
      id: `${id}_beam`,
      size: [width, 282],
      y: -141,
      alpha: 0,
      blend: 'add',
      states: {
        default: to({ alpha: 0 }),
        win: [repeat(4, to({ alpha: 0.95 }, 110), to({ alpha: 0.15 }, 130)), par(to({ alpha: 0.4 }, 120))],
      },
    }),
    sprite(`${assets}/${rim}`, { size: full }),
    hub,
    sprite(`${assets}/${pointer}`, { id: `${id}_pointer`, at: 'top', y: -56, size: [80, 110], pivot: 'top' }),
  );
}
