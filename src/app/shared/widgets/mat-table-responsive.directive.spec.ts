/*
 * Checks the column names on the cells of a small table, first after the initial rendering and
 * then after its heading and rows have changed.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MatTableResponsiveDirective } from './mat-table-responsive.directive';

@Component({
  selector: 'app-host',
  imports: [MatTableResponsiveDirective],
  template: `
    <table matTableResponsive>
      <thead>
        <tr>
          <th>{{ heading() }}</th>
        </tr>
      </thead>
      <tbody>
        @for (row of rows(); track row) {
          <tr>
            <td>{{ row }}</td>
          </tr>
        }
      </tbody>
    </table>
  `,
})
class HostComponent {
  readonly heading = signal('Vehicle');
  readonly rows = signal(['Ford']);
}

it('writes the name of the column into every cell, even after headings or rows have changed', async () => {
  const fixture = TestBed.createComponent(HostComponent);
  // Waits before it reads, because both the rendering and the directive's reaction to changed
  // nodes come later than the change of a signal.
  const names = async () => {
    await fixture.whenStable();
    const cells: HTMLElement[] = Array.from(fixture.nativeElement.querySelectorAll('td'));
    return cells.map((cell) => cell.dataset['columnName']);
  };
  expect(await names()).toEqual(['Vehicle']);
  fixture.componentInstance.rows.set(['Ford', 'Honda']);
  // The row "Ford" stays in place and has to lose its old name, while "Honda" is a new cell that
  // had none.
  fixture.componentInstance.heading.set('Car');
  expect(await names()).toEqual(['Car', 'Car']);
});
