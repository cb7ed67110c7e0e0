/** In ms. Waits no longer than this for a page to become visible: the app may be in the background. */
const patience = 1000;

/**
 * Completes after the next frame, or the first one of a page that is just opening: the screen shows the effect of the
 * last tap by then. Work that takes longer than a frame goes after it.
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
