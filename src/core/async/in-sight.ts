/**
 * Completes when the screen shows what was last tapped: the next frame, or the first one of a page that is on its way.
 * Work that would hold it up for longer than a person waits for a button goes after it.
 */
export async function inSight(): Promise<void> {
  do await nextFrame();
  while (document.querySelector('.ion-page-invisible'));
}

function nextFrame(): Promise<void> {
  return new Promise((resolve) => {
    requestAnimationFrame(() => setTimeout(resolve));
    // An app in the background draws nothing, but may have something to save.
    setTimeout(resolve, 100);
  });
}
