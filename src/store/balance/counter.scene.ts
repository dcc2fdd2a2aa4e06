import { button, container, full, holder, scene, sprite, text } from '../../engine/scenes/source.ts';
import { mark } from '../../framework/look/buttons.ts';

export default scene(
  'SkuHandler/sceneCurrencyCounter.object',
  button(
    'currencyBtn',
    { size: [156, 48] },
    sprite('ui/field', { size: full }),
    holder('currencyIcon', { at: 'left', x: -12, size: [52, 52] }),
    text('0', 'number', { id: 'currencyTxt', size: full, margin: [42, 2, 40, 4], fontSize: 29 }),
    container({ id: 'currencyPlus', at: 'right', x: 6, size: [42, 42] }, sprite('ui/round-green', { size: full }), mark('plus', 24)),
  ),
);
