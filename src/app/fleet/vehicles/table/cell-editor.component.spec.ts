import { TestBed } from '@angular/core/testing';
import { CellEditorComponent } from './cell-editor.component';

it('keeps what somebody is typing when the record changes', async () => {
  const fixture = TestBed.createComponent(CellEditorComponent);
  fixture.componentRef.setInput('name', 'Label');
  fixture.componentRef.setInput('text', 'North');
  await fixture.whenStable();
  const [field] = (fixture.nativeElement as HTMLElement).getElementsByTagName('input');
  expect(field.value).toBe('North');

  field.value = 'North Depot';
  fixture.componentRef.setInput('text', 'Van 2');
  await fixture.whenStable();
  expect(field.value).toBe('North Depot');
});
