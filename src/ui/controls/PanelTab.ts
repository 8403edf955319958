/*
 * Builds a page and its two buttons but does not insert them anywhere; that is left to the owner.
 * Both buttons only ask the host to select the tab by its id, and which tab is active is known to
 * the host alone. Controls added to the tab land in the page, and their question whether they are
 * shown ends here.
 */
import { makeElement, uniqueId } from '../elements.ts';
import { iconSvg } from '../icons.ts';
import { translate } from '../translation.ts';
import { ControlContainer } from './ControlContainer.ts';
import type { ControlHost } from './ControlHost.ts';

/** One page of the settings panel with its buttons in the tab bar and in the rail. */
export class PanelTab extends ControlContainer {
  readonly isTab = true;
  /**
   * A tab cannot be folded; whether it can be seen is for _isShown to say.
   */
  readonly isOpen = true;
  readonly id: string;
  readonly label: string;
  readonly iconName: string;
  /** the page's scroll offset while another tab shows */
  _scroll = 0;
  readonly page: HTMLElement;
  readonly btn: HTMLElement;
  readonly railBtn: HTMLElement;

  constructor(ui: ControlHost, id: string, label: string, iconName: string) {
    super(ui);
    this.id = id;
    this.label = label;
    this.iconName = iconName;
    // Both ids are made up front because page and button refer to each other.
    const pageId = uniqueId('qx-page');
    const tabId = uniqueId('qx-tab');
    // Page and button start out unselected, and nothing in this class changes that on selection.
    this.page = makeElement('div', 'qx-page', {
      id: pageId,
      role: 'tabpanel',
      'aria-labelledby': tabId,
      hidden: true,
    });
    this.btn = makeElement('button', 'qx-tab', {
      id: tabId,
      type: 'button',
      role: 'tab',
      tabindex: -1,
      'aria-selected': 'false',
      'aria-controls': pageId,
      'data-tip': label,
    });
    this.btn.innerHTML = iconSvg(iconName);
    this.btn.append(makeElement('span', 'qx-tab-label', { text: label }));
    this.btn.addEventListener('click', () => this.select());
    this.railBtn = makeElement('button', 'qx-rail-btn', {
      type: 'button',
      'aria-label': translate(label),
      'data-tip': label,
      'data-tip-side': 'left',
      html: iconSvg(iconName),
    });
    this.railBtn.addEventListener('click', () => {
      // Selecting first lets the panel open with this page already chosen.
      this.select();
      ui.togglePanel(true);
    });
  }

  get body(): HTMLElement {
    return this.page;
  }

  get el(): HTMLElement {
    return this.page;
  }

  select(): void {
    this.ui.selectTab(this.id);
  }

  setVisible(shown: boolean): this {
    this.btn.hidden = !shown;
    this.railBtn.hidden = !shown;
    // The button is hidden by now, so the search cannot find this tab again. The first tab with a
    // visible button takes over; if there is none, the active tab stays.
    if (!shown && this.ui.activeTab === this) {
      const next = [...this.ui.tabs.values()].find(tab => !tab.btn.hidden);
      if (next) this.ui.selectTab(next.id);
    }
    return this;
  }

  _isShown(): boolean {
    return this.ui.activeTab === this && this.ui._panelOpen && !this.ui._photo;
  }
}
