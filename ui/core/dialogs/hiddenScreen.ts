import { createContext } from 'react'

/** True inside a screen that waits behind another. Its dialogs, drawn over the page, wait with it. */
export const HiddenScreenContext = createContext(false)
