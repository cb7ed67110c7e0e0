import { DestroyRef, inject } from '@angular/core';

import { onPageEntered } from '@/components/page-entered';

/** Returns a function that focuses a field: at once, or when the page comes back from a picker or a dialog. */
export function cursor(): (field: HTMLElement) => void {
  let waiting: HTMLElement | undefined;
  const focus = () => {
    waiting?.focus();
    waiting = undefined;
  };
  onPageEntered(focus);
  // The framework first gives the focus back to where it was before the dialog.
  const closed = () => setTimeout(focus);
  document.addEventListener('ionModalDidDismiss', closed);
  inject(DestroyRef).onDestroy(() => document.removeEventListener('ionModalDidDismiss', closed));
  return (field) => {
    field.focus();
    waiting = document.activeElement === field ? undefined : field;
  };
}
