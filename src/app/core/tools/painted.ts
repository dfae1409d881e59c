/** Resolves once the next frame is on the screen: a timer set within a frame runs after its painting. */
export const painted = () => new Promise<void>((done) => requestAnimationFrame(() => setTimeout(done)));
