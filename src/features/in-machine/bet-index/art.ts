import { art, icon } from '../../../../assets/package.ts';

export default [
  art('betIndex/WidgetCustomView', { pictures: { rocket: icon('rocket', 220) } }),
  art('betIndex/MachineBottomBarIndicator', { pictures: { chart: icon('chart-increasing', 96) } }),
  art('betIndex/MissionPopup', {}),
];
