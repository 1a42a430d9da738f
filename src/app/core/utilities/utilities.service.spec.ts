/*
 * Runs the service against the browser stores and replaces `Storage.prototype.setItem` to imitate
 * a browser that forbids writing or has no room. Each test gets a new service, because an instance
 * keeps the store that it chose first. The spies are undone after each test, or else later ones
 * would inherit the failing write.
 */
import { UtilitiesService } from './utilities.service';

describe('UtilitiesService', () => {
  let storage: UtilitiesService;

  beforeEach(() => (storage = new UtilitiesService()));
  afterEach(() => vi.restoreAllMocks());

  it('mirrors every value for the phone app', () => {
    storage.setLocal('market', 'san_diego');
    expect(localStorage.getItem('flutter.market')).toBe('"san_diego"');

    // Null is written as the text `null` under the plain key only, so the mirror keeps the former
    // value.
    storage.setLocal('market', null);
    expect(storage.getLocal('market')).toBe('null');
    expect(localStorage.getItem('flutter.market')).toBe('"san_diego"');

    storage.removeLocal('market');
    expect(storage.getLocal('market')).toBeNull();
    expect(localStorage).toHaveLength(0);
  });

  it('does not write a value again that is stored already', () => {
    storage.setLocal('userData', '{"id":1}');
    // The spy starts after the first write, so it would notice only a second one.
    const write = vi.spyOn(Storage.prototype, 'setItem');
    storage.setLocal('userData', '{"id":1}');
    expect(write).not.toHaveBeenCalled();
  });

  it('stores values in memory when the browser allows no storage', () => {
    // Both browser stores share this prototype, so neither passes the trial write and the first
    // `setLocal` creates a store in memory.
    vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
      throw new DOMException('denied', 'SecurityError');
    });
    expect(storage.getLocal('market')).toBeNull();
    storage.setLocal('market', 'seattle');
    expect(storage.getLocal('market')).toBe('seattle');
    storage.removeLocal('market');
    expect(storage.getLocal('market')).toBeNull();
  });

  it('empties a browser store that was full already', () => {
    localStorage.setItem('userData', '{"id":1}');
    const write = Storage.prototype.setItem;
    // Only `localStorage` fails here. The value goes to `sessionStorage`, yet clearing must reach
    // the older record, too.
    vi.spyOn(Storage.prototype, 'setItem').mockImplementation(function (this: Storage, key, value) {
      if (this === localStorage) throw new DOMException('full', 'QuotaExceededError');
      write.call(this, key, value);
    });
    storage.setLocal('market', 'seattle');
    expect(storage.getLocal('market')).toBe('seattle');
    storage.clearStorage();
    expect(localStorage).toHaveLength(0);
  });

  it('removes the former value when the store is full', () => {
    storage.setLocal('userData', '{"id":1}');
    // The store has been chosen by now, so the write itself fails, not the trial.
    vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
      throw new DOMException('full', 'QuotaExceededError');
    });
    storage.setLocal('userData', '{"id":2}');
    expect(storage.getLocal('userData')).toBeNull();
  });
});
