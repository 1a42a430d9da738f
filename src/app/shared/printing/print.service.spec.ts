/*
 * Checks the print service against fake windows and fake timers. Each call of the stubbed
 * window.open records a window whose closed flag and print call the tests can inspect. The service
 * polls and measures time, so tests start a print without awaiting it and then advance the clock.
 */
import { TestBed } from '@angular/core/testing';
import { SETTINGS } from '../../platform/settings';
import { PrintService } from './print.service';

describe('PrintService', () => {
  const report = document.createElement('section');
  report.innerHTML = '<p>Brakes</p><button class="hide-on-print">Print</button>';
  let opened: (EventTarget & { document: Document; closed: boolean; print: () => void })[];

  function service(app = false): PrintService {
    TestBed.configureTestingModule({ providers: [{ provide: SETTINGS, useValue: { app } }] });
    return TestBed.inject(PrintService);
  }

  beforeEach(() => {
    vi.useFakeTimers();
    opened = [];
    vi.stubGlobal('open', () => {
      // A real event target lets the tests send "afterprint" to the listener that the service
      // adds.
      const printWindow = Object.assign(new EventTarget(), {
        document: document.implementation.createHTMLDocument(),
        closed: false,
        focus: () => undefined,
        print: vi.fn(),
        close: () => (printWindow.closed = true),
      });
      opened.push(printWindow);
      return printWindow;
    });
  });
  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllGlobals();
  });

  it.each([
    ['has loaded', true],
    ['never loads', false],
  ])('prints once for two quick calls if the logo %s', async (_, complete) => {
    const printer = service();
    void printer.print(report);
    void printer.print(report);
    // The service runs up to its first wait before print returns, so the logo is already in the
    // window's document.
    Object.defineProperty(opened[0].document.images[0], 'complete', { value: complete });
    await vi.runAllTimersAsync();
    expect(opened).toHaveLength(1);
    expect(opened[0].print).toHaveBeenCalledOnce();
    expect(opened[0].document.body.textContent).toBe('Brakes');
    // The button is removed from the printed copy only, and the page keeps its own.
    expect(report.textContent).toBe('BrakesPrint');
  });

  // The time is how long after printing the report of it arrives. The service ignores one that
  // comes within 1,000 milliseconds, so 10 leaves the window open and 5,000 closes it.
  it.each([
    ['closes its window when the reader has closed the print dialog', 5_000, true],
    ['leaves its window open if a phone reports at once that it has printed', 10, false],
  ])('%s', async (_, time, closed) => {
    void service().print(report);
    await vi.runAllTimersAsync();
    expect(opened[0].print).toHaveBeenCalled();
    expect(opened[0].closed).toBe(false);
    await vi.advanceTimersByTimeAsync(time);
    opened[0].dispatchEvent(new Event('afterprint'));
    // Closing is itself delayed by a short timer, which has to run first.
    await vi.runAllTimersAsync();
    expect(opened[0].closed).toBe(closed);
  });

  it('prints again while its last window is still open', async () => {
    const printer = service();
    void printer.print(report);
    await vi.runAllTimersAsync();
    void printer.print(report);
    await vi.runAllTimersAsync();
    expect(opened).toHaveLength(2);
    expect(opened[1].print).toHaveBeenCalled();
  });

  it('prints again after the reader has closed the window early', async () => {
    const printer = service();
    void printer.print(report);
    // The reader closes the window during the wait for the logo. The service must then skip
    // printing and still become ready for the next call.
    opened[0].closed = true;
    await vi.runAllTimersAsync();
    expect(opened[0].print).not.toHaveBeenCalled();
    void printer.print(report);
    // No timers need to run here, as the window is opened before the first wait.
    expect(opened).toHaveLength(2);
  });

  it('opens nothing in the phone app', () => {
    void service(true).print(report);
    expect(opened).toHaveLength(0);
  });
});
