// Replacing in blocks within blocks, against texts that are simply replaced one by one.
#include "annotate/text/tools/find/text_search.h"

#include <map>
#include <random>

#include "platform/host/drawing/block.h"
#include "platform/host/entities/attributes.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/texts.h"
#include "testing/module_test.h"

// Checks TextSearch by building small drawings and comparing its results with plainly worked-out
// ones. One test makes random blocks that refer to one another, replaces everywhere from model
// space, and holds each stored text against a plain Replace on the same string. The other fixes
// the order in which the texts of a block reference and its attributes are found, and how the
// scope options narrow it. Both work on the current document, to which the helpers add blocks and
// entities, closing each one before its id is used.
class TextSearchTest : public ModuleTest {
 protected:
  static AcDbObjectId AddBlock(int number) {
    AcDbBlockTable* blocks = nullptr;
    acDocManager->curDocument()->database()->getSymbolTable(blocks, AcDb::kForWrite);
    auto* const block = new AcDbBlockTableRecord;
    const CString name = Formatted(L"B%d", number);
    block->setName(name);
    blocks->add(block);
    blocks->close();
    block->close();
    return block->objectId();
  }
  static AcDbObjectId Add(AcDbObjectId owner, AcDbEntity* entity) {
    const ObjectGuard<AcDbBlockTableRecord> block(owner, AcDb::kForWrite);
    AcDbObjectId id;
    block->appendAcDbEntity(id, entity);
    entity->close();
    return id;
  }
};

TEST_F(TextSearchTest, EachTextOfNestedBlocksChangesOnce) {
  std::mt19937 random(1);
  // Gives 0 to limit - 1. The generator has a fixed seed, so a failing round comes up again with
  // the same drawing.
  const auto below = [&](int limit) { return static_cast<int>(random() % limit); };
  g_FindParser.SetFindOption(0);
  for (int round = 0; round < 300; round++) {
    const AcDbObjectId space = acDocManager->New()->database()->ModelSpaceId();
    std::map<AcDbObjectId, std::vector<AcDbObjectId>> texts, references;  // of each block
    TPickEntSet entities;
    std::vector<AcDbObjectId> blocks;
    for (int i = 0; i < 4; i++) {
      // Blocks 0 to 2 are new ones; the fourth pass fills model space, which comes last so that it
      // can refer to all the others.
      const AcDbObjectId block = i < 3 ? AddBlock(i) : space;
      for (int part = below(5); part > 0; part--) {
        AcDbObjectId added;
        // Only blocks made earlier can be referred to, so no block can contain itself. Block 0
        // gets texts alone; in model space three parts of four are references on average.
        if (const int other = below(4); other < i) {
          added = Add(block, new AcDbBlockReference({below(100) * 1.0, 0, 0}, blocks[other]));
          references[block].push_back(blocks[other]);
        } else {
          CString text;
          // Runs from below(5) down to 0, so a text has 1 to 5 signs and is not empty.
          for (int sign = below(5); sign >= 0; sign--) text += below(2) ? L'a' : L'1';
          added = Add(block, new AcDbText({0, below(100) * 1.0, 0}, text, AcDbObjectId(), 300, 0));
          texts[block].push_back(added);
        }
        if (block == space) entities.Add(added);
      }
      blocks.push_back(block);
    }

    // The replacement a1a contains both searched strings, so a search that looked again at what it
    // had just put in would find more hits than expected.
    const CString find = below(2) ? L"a1" : L"a", by = below(2) ? L"a1a" : L"";
    std::map<AcDbObjectId, CString> expected;
    int hits = 0;
    // Walks from a block down through its references. A block referred to twice is visited twice,
    // but its texts are changed and counted only the first time, and blocks that model space never
    // reaches add nothing.
    const std::function<void(AcDbObjectId)> expect = [&](AcDbObjectId block) {
      for (const auto id : texts[block])
        if (!expected.count(id)) {
          expected[id] = AcDbText::cast(LiveObject(id))->textString();
          hits += expected[id].Replace(find, by);
        }
      for (const auto inner : references[block]) expect(inner);
    };
    expect(space);

    TextSearch search;
    search.Start(entities, find, {});
    // The first hit is handed over as the start; the callback answers every hit with the same
    // replacement.
    const auto counts = search.ReplaceAll(search.Next(), [&](const FoundText&) { return std::optional(by); });
    EXPECT_EQ(counts.found, hits);
    EXPECT_EQ(counts.replaced, hits);
    for (const auto& [id, text] : expected)
      ASSERT_EQ(CString(AcDbText::cast(LiveObject(id))->textString()), text) << "round " << round;
    // Each round has a document of its own, so the names B0 to B2 can be used again.
    acDocManager->Close(acDocManager->curDocument());
  }
}

TEST_F(TextSearchTest, AttributesStandInThePlaceOfTheirDefinitions) {
  const AcDbObjectId space = acDocManager->curDocument()->database()->ModelSpaceId(), block = AddBlock(0);
  Add(block, new AcDbAttributeDefinition({}, L"a0", L"NO", L""));
  Add(block, new AcDbText({}, L"a1", AcDbObjectId(), 300, 0));
  TPickEntSet entities;
  const AcDbObjectId id = Add(space, new AcDbBlockReference({1000, 0, 0}, block));
  entities.Add(id);
  {
    const ObjectGuard<AcDbBlockReference> reference(id, AcDb::kForWrite);
    // Three cases: a2 has no definition in the block, a3 has the tag of the definition but in
    // small letters, and a4 is invisible.
    for (const auto& [text, tag] : {std::pair(L"a2", L"ALONE"), {L"a3", L"no"}, {L"a4", L"HIDDEN"}}) {
      auto* const attribute = new AcDbAttribute({}, text, tag);
      reference->appendAttribute(attribute);
      attribute->setInvisible(CString(tag) == L"HIDDEN");
      attribute->close();
    }
  }
  const auto found = [&](const TextScope& scope) {
    TextSearch search;
    search.Start(entities, L"a", scope);
    CString texts;
    while (const auto hit = search.Next()) texts += hit->whole + L" ";
    return texts;
  };
  g_FindParser.SetFindOption(0);
  // a3 comes first because it takes the place of the definition a0, which is not found itself; a2,
  // without a definition, follows the block's own texts.
  EXPECT_EQ(found({}), L"a3 a1 a2 ");
  EXPECT_EQ(found({.ignoresHidden = false}), L"a3 a1 a2 a4 ");
  // Without attributes the definition's a0 does not come back in their place.
  EXPECT_EQ(found({.attributes = false}), L"a1 ");
  EXPECT_EQ(found({.blocks = false}), L"a3 a2 ");
}
