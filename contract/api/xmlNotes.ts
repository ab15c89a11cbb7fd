/**
 * What stands between `<!--` and `-->` where a stored XML body documents the node that follows:
 *
 *     <!-- The element item is required and repeatable: One line of the order -->
 *     <!-- The attribute sku is required -->
 *     <item sku="A-1"><!-- The text: How many -->2</item>
 *
 * The words are the same in every language of the interface. Any other comment means nothing.
 */
export const XML_NOTE =
  /^ The (?<subject>(?:element|attribute|namespace) [^ <>]+?|text|CDATA section)(?= is |: )(?: is (?<flags>required and repeatable|required|repeatable))?(?:: (?<description>[^<>]+))? $/
