/*
 * Creates the root component and checks the text that it renders.
 */
import { TestBed } from '@angular/core/testing';
import { MyApp } from '@/shell/my-app';

it('starts', () => {
  const fixture = TestBed.createComponent(MyApp);
  expect(fixture.nativeElement.textContent).toContain('Hello');
});
