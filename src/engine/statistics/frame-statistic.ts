/** What the last frame that was drawn has asked of the graphics card. */
export class FrameStatistic {
  drawCallsCount = 0;
  verticesCount = 0;
  /** How long the scripts took for each target, and for the screen. Only whoever wants to know gives it a list. */
  passes: { readonly name: string; readonly ms: number }[] | undefined;

  drawCall(vertices: number): void {
    this.drawCallsCount++;
    this.verticesCount += vertices;
  }

  reset(): void {
    this.drawCallsCount = this.verticesCount = 0;
    if (this.passes) this.passes.length = 0;
  }
}
