import { type Page } from 'playwright-core';

/** Finds texts that can't be read, and controls that can't be tapped or named by a screen reader. */
export async function screenFaults(page: Page): Promise<string[]> {
  const heard = await page.locator('body').ariaSnapshot();
  const nameless = heard.match(
    /(?<=- )(button|checkbox|combobox|link|radio|slider|switch|tab|textbox)(?= \[|:|$)/gm,
  );
  return [
    ...(await page.evaluate(cutTexts)).map((text) => `cut: ${text}`),
    ...(await page.evaluate(tornWords)).map((word) => `torn: ${word}`),
    ...(nameless ?? []).map((control) => `${control} without a name`),
    ...(await page.evaluate(smallTargets)),
    ...(await page.evaluate(outOfReach)),
  ];
}

/** Texts that are cut off by the screen or by their container. Runs in the browser. */
function cutTexts(): string[] {
  /** The parent on screen: slotted content is inside its component. */
  const around = (node: Element) =>
    node.assignedSlot ?? node.parentElement ?? (node.getRootNode() as ShadowRoot).host;

  const isCut = (text: Text) => {
    const range = document.createRange();
    range.selectNodeContents(text);
    const { left, right, top, bottom } = range.getBoundingClientRect();
    let canScrollSideways = false;
    let canScrollDown = false;
    for (let box: Element | null = text.parentElement; box; box = around(box)) {
      const style = getComputedStyle(box);
      const tellsOfMore =
        style.textOverflow === 'ellipsis' || style.webkitLineClamp !== 'none' || style.maskImage !== 'none';
      const isOnlyHeard = style.clipPath === 'inset(50%)';
      if (tellsOfMore || isOnlyHeard) return false;
      canScrollSideways ||= /auto|scroll/.test(style.overflowX);
      canScrollDown ||= /auto|scroll/.test(style.overflowY);
      const edge = box.getBoundingClientRect();
      const isCutSideways = left < edge.left - 1 || right > edge.right + 1;
      // A line is higher than its letters.
      const isCutBelow = top < edge.top - 4 || bottom > edge.bottom + 4;
      const isFilled = box.matches('button, .button');
      if (isCutSideways && !canScrollSideways && (isFilled || style.overflowX !== 'visible')) return true;
      if (isCutBelow && !canScrollDown && (isFilled || style.overflowY !== 'visible')) return true;
    }
    return !canScrollSideways && (left < -1 || right > innerWidth + 1);
  };

  const cut = new Set<string>();
  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  while (texts.nextNode()) {
    const text = texts.currentNode as Text;
    const isSeen = text.parentElement!.checkVisibility({ opacityProperty: true, visibilityProperty: true });
    if (isSeen && text.data.trim() && isCut(text)) cut.add(text.data.trim());
  }
  return [...cut];
}

/** Words that are broken without a hyphen. Runs in the browser. */
function tornWords(): string[] {
  const torn = new Set<string>();
  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  while (texts.nextNode()) {
    const text = texts.currentNode as Text;
    const isAddress = text.parentElement!.matches('a');
    if (isAddress || getComputedStyle(text.parentElement!).hyphens === 'auto') continue;
    for (const { 0: word, index } of text.data.matchAll(/\p{L}+/gu)) {
      const range = document.createRange();
      range.setStart(text, index);
      range.setEnd(text, index + word.length);
      const { height } = range.getBoundingClientRect();
      if (height > 1.5 * (range.getClientRects()[0]?.height ?? 0)) torn.add(word);
    }
  }
  return [...torn];
}

/** Controls that are too small for a thumb in a glove. Runs in the browser. */
function smallTargets(): string[] {
  const small = new Set<string>();
  for (const control of document.querySelectorAll('a, button, input, select, textarea, [role=tab]')) {
    const target = control.closest('label') ?? control;
    const { width, height } = target.getBoundingClientRect();
    const isWithinText = getComputedStyle(target).display === 'inline';
    const isOnlyHeard = width <= 1;
    if (isWithinText || isOnlyHeard || Math.min(width, height) > 43.5) continue;
    if (control.checkVisibility({ opacityProperty: true, visibilityProperty: true })) {
      const name = target.textContent!.trim() || target.outerHTML;
      small.add(`only ${Math.round(width)} × ${Math.round(height)}: ${name}`);
    }
  }
  return [...small];
}

/** Scrolling content that can't be reached with keys, since nothing in it is focusable. Runs in the browser. */
function outOfReach(): string[] {
  const takesFocus = (it: HTMLElement) => it.tabIndex >= 0 && it.checkVisibility();
  return [...document.querySelectorAll('ion-content')]
    .filter((content) => {
      const { clientHeight, scrollHeight } = content.shadowRoot!.querySelector('.inner-scroll')!;
      const isCut = clientHeight && scrollHeight > clientHeight;
      return isCut && ![...content.querySelectorAll<HTMLElement>('*')].some(takesFocus);
    })
    .map((content) => `out of reach of keys: ${content.textContent!.trim().slice(0, 40)}`);
}
