export { dashPoints } from './dash-points.ts';
export * from './state.ts';
