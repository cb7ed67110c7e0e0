/*
 * Starts the gallery as an application of its own, with zoneless change detection, so its screens
 * update through signals and events.
 */
import { provideZonelessChangeDetection } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';

import { provideFramework } from '@/navigation/framework';

import { GalleryComponent } from './gallery.component';
import { standIns } from './stand-ins';

// For a token provided twice the later provider wins, so standIns must stay last.
void bootstrapApplication(GalleryComponent, {
  providers: [provideZonelessChangeDetection(), provideFramework(), standIns],
});
