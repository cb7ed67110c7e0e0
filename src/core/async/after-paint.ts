/** A page that can't be seen by then holds nothing up: the app may be in the background. */
const patience = 1000;

/**
 * Completes when the screen shows what was last tapped: with the next frame, or with the first one of a page that is on
 * its way. Work that takes longer than a frame and can wait goes after it.
 */
export async function afterPaint(): Promise<void> {
  const end = performance.now() + patience;
  const onTheirWay = document.getElementsByClassName('ion-page-invisible');
  do await nextFrame();
  while (onTheirWay.length && performance.now() < end);
}

/** In the background no frame is drawn. */
function nextFrame(): Promise<void> {
  return new Promise((resolve) => {
    requestAnimationFrame(() => setTimeout(resolve));
    setTimeout(resolve, patience / 10);
  });
}
