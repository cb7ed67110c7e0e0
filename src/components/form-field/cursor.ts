import { onPageEntered } from '@/components/page-entered';

/** Gives a way to move the cursor: at once, or when the page comes back from the picker that lies over it. */
export function cursor(): (field: HTMLElement) => void {
  let waiting: HTMLElement | undefined;
  onPageEntered(() => {
    waiting?.focus();
    waiting = undefined;
  });
  return (field) => {
    field.focus();
    waiting = document.activeElement === field ? undefined : field;
  };
}
