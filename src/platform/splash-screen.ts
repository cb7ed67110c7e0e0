/*
 * Hides the splash screen without waiting; a failure is only logged.
 */
import { phone, unattended } from './phone';

export function hideSplashScreen(): void {
  unattended(phone?.SplashScreen.hide(), 'hide the splash screen');
}
