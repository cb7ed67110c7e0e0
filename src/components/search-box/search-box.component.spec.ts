/*
 * A host page binds its signal both ways to the search box. The test plays input events and
 * compares two things after each: the trimmed text that the page receives, and the raw text that
 * the field still shows.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { button } from '@/testing/fields';

import { SearchBoxComponent } from './search-box.component';

@Component({ imports: [SearchBoxComponent], template: `<app-search-box [(text)]="searched" />` })
class Page {
  readonly searched = signal('');
}

it("finds a word that the phone's keyboard has completed, with a space after it", async () => {
  const fixture = TestBed.createComponent(Page);
  await fixture.whenStable();
  const box = (fixture.nativeElement as HTMLElement).querySelector('input')!;
  const shown: string[][] = [];
  // The last text differs from the one before it only by its outer spaces, so the search stays the
  // same and the field must keep them.
  for (const typed of [' ', 'Super ', 'Super N', '  Super N ']) {
    box.value = typed;
    box.dispatchEvent(new Event('input'));
    await fixture.whenStable();
    shown.push([fixture.componentInstance.searched(), box.value]);
  }
  expect(shown).toEqual([
    ['', ' '],
    ['Super', 'Super '],
    ['Super N', 'Super N'],
    ['Super N', '  Super N '],
  ]);
  button(fixture, 'Clear').click();
  await fixture.whenStable();
  expect([fixture.componentInstance.searched(), box.value]).toEqual(['', '']);
});
