import type { Game } from '../game/game.ts';
import { SceneNode } from './node.ts';
import { assetName, finishChoice, getPropertyHolder, registerProperties } from './properties.ts';
import { SpriteNode } from './sprite.ts';
import type { ValueType } from './values.ts';

/** Shows what lies in it only where its own picture is, which can be moved apart from the node. */
export class MaskNode extends SceneNode {
  /** Never seen itself. */
  readonly maskModel: SpriteNode;
  #isEnabled = true;

  constructor(game: Game) {
    super(game);
    this.maskModel = Object.assign(new SpriteNode(game), { alpha: 0, pivotX: 0, pivotY: 0 });
    this.add(this.maskModel);
    this.mask = this.maskModel;
  }

  get maskEnable(): boolean {
    return this.#isEnabled;
  }
  set maskEnable(isEnabled: boolean) {
    this.#isEnabled = isEnabled;
    this.mask = isEnabled ? this.maskModel : undefined;
  }
}

/** Chooses how its mask goes together with those around it. Unless said, what any of them lets through is seen. */
export class MultiMaskNode extends MaskNode {
  constructor(game: Game) {
    super(game);
    this.refine({ maskMode: 'Add' });
  }
}

const ofModel = <T extends ValueType>(type: T, name: string) => ({
  type,
  get: ({ maskModel }: MaskNode) => getPropertyHolder(maskModel, name)!.get(maskModel) as never,
  set: ({ maskModel }: MaskNode, value: unknown) => getPropertyHolder(maskModel, name)!.set(maskModel, value as never),
});

registerProperties(MaskNode, {
  TextureName: assetName((node, name) => (node.maskModel.shown = node.assets.picture(name))),
  MaskAngle: ofModel('FLOAT', 'Angle'),
  MaskOrigin: ofModel('VECTOR_2D', 'Origin'),
  MaskPosition: ofModel('VECTOR_2D', 'Position'),
  MaskSkew: ofModel('VECTOR_2D', 'Skew'),
  MaskScale: ofModel('VECTOR_2D', 'Scale'),
  MaskEnable: ['BOOL', 'maskEnable'],
  MaskNearest: {
    type: 'BOOL',
    get: ({ finish }) => finish?.maskNearest ?? false,
    set: (node, maskNearest) => node.refine({ maskNearest }),
  },
});
registerProperties(MultiMaskNode, { MaskMode: finishChoice('maskMode', ['Add', 'Multiply']) });
