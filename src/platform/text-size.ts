import { platformName } from './phone';

/** Lets a browser enlarge texts as the phone is set. Otherwise it enlarges the whole page. */
export function followTextSize(): void {
  if (platformName() !== 'browser') return;
  const wish = document.createElement('meta');
  wish.name = 'text-scale';
  wish.content = 'scale';
  document.head.append(wish);
}
