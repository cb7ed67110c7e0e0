import { onPageEntered } from '@/components/page-entered';

/** Returns a function that focuses a field: at once, or when the page comes back from a picker. */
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
