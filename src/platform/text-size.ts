import { platformName } from './phone';

/** Texts follow the size that a phone's owner has set. A browser does so only when asked, else it enlarges the whole page. */
export function followTextSize(): void {
  if (platformName() !== 'browser') return;
  const wish = document.createElement('meta');
  wish.name = 'text-scale';
  wish.content = 'scale';
  document.head.append(wish);
}
